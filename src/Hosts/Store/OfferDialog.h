#pragma once
// One offer of coins at one price: the popups "piggy" and "deal". The deal wears the look of the running promotion.

#include "src/UI/CreatorNode.h"

namespace ravo {

struct ActivityConfigEntry;

class OfferDialog : public CreatorNode {
public:
    enum class Kind { MoneyBank, Deal };
    OfferDialog(Kind kind, const Value& options);  ///< options: {type, from, from_supply}
    void loadControls() override;

    template <Kind kind>
    static Own<Dialog> make(const Value& options) {
        return makeCreatorNode<OfferDialog>(kind, options);
    }

private:
    void onClosing() override;
    Value offer() const;
    void showPromotion();
    void refresh();
    void buy();

    Kind _kind;
    Value _options;
    const ActivityConfigEntry* _promotion = nullptr;
};

}
