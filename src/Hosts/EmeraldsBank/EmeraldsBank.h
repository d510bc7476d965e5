#pragma once
// The bank saves extra emeralds while the player spends his in games. He buys it, and then it opens.

#include "src/UI/CreatorNode.h"

namespace ravo {

/// What is in the bank and what it costs, EmeraldsBankController knows: {emeralds, price}, the price as it is shown.
class EmeraldsBankDialog : public CreatorNode {
public:
    explicit EmeraldsBankDialog(const Value& opening);
    void loadControls() override;
    void onBackKey() override { leave(); }

    /// {state, purchase_data}. In the state "boughtState" the emeralds are the player's, whichever way he leaves.
    void enterState(const Value& opening);
    bool isBought() const { return _opening["state"].text() == "boughtState"; }

private:
    void refresh();
    void takeEmeralds();
    void leave();
    Value _opening;
    bool _taken = false;
};

class EmeraldsInfoDialog : public CreatorNode {
public:
    EmeraldsInfoDialog();
    void loadControls() override;
    void onBackKey() override { hide(); }
};

}
