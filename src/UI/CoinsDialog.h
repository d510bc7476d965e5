#pragma once
#include "src/UI/TipDialog.h"

namespace ravo {

/// Coins that the player takes with the only button, or the back key. They fly into the header; then it closes.
class CoinsDialog : public TipDialog {
public:
    struct Row {
        std::string_view icon, amount, button;  ///< a layout may draw the amount in its own way: then without an icon
        float width = 500;                      ///< for icon and amount
    };
    CoinsDialog(const Tip& tip, const Row& row, double coins) : TipDialog(tip), _row(row), _coins(coins) {}
    void loadControls() override;
    void onBackKey() override { collect(); }
    bool showsPrize() const override { return true; }

protected:
    double coins() const { return _coins; }
    /// Into the player's balance. Answers the seconds until all has landed in the header.
    virtual float pay();

private:
    void collect();
    Row _row;
    double _coins;
    bool _collected = false;
};

}
