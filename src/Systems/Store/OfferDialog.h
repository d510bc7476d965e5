#pragma once
// One offer of coins at one price: the popups "piggy" and "deal".

#include "src/UI/CreatorUI/CreatorNode.h"

namespace ravo {

class OfferDialog : public CreatorNode {
public:
    enum class Kind { MoneyBank, Deal };
    OfferDialog(Kind kind, const Value& options);  ///< options: {from, from_supply}
    void loadControls() override;
    void hide() override;

    template <Kind kind>
    static Own<Dialog> make(const Value& options) {
        return makeCreatorNode<OfferDialog>(kind, options);
    }

private:
    Value offer() const;
    void refresh();
    void buy();

    Kind _kind;
    Value _options;
};

}
