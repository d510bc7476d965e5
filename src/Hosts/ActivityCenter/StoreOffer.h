#pragma once
// Something that an activity sells, and the continuation that waits for its purchase.
//
//   _upgrade.keep(store_info["pass_upgrade_item"]);          // in setStoreInfo
//   page.buttons = {_upgrade.button([this] { _upgrade.buy([] { showThanks(); }); })};
//   _upgrade.runParked();                                    // in afterCollectCommonReward

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainButton;

class StoreOffer {
public:
    /// Takes the server's {item_id, ...}. Without one, or with an item that the store lacks, the earlier offer stays.
    void keep(const Value& offer);
    static Value describe(const Value& offer);  ///< {item, price, id, benefit}; none for an unknown item
    const Value& info() const;                  ///< the same of the kept offer
    explicit operator bool() const { return static_cast<bool>(info()); }

    /// Nothing happens without an offer. The callback is parked once the purchase is verified, so a cancelled one
    /// leaves nothing behind. The offer must stay where it is: make it a member of a component.
    void buy(Once<> callback = {});
    void runParked() { _bought.run(); }  ///< when the purchase's prize has been shown
    void dropParked() { _bought = {}; }

    /// "btn_buy" with the price; the popup stays open. Left out, the tap buys without a callback.
    PlainButton button(std::function<void()> tap = {});

private:
    /// The store's list is read when somebody asks for the offer: the login brings many that nobody looks at.
    mutable Value _info, _unread;
    ParkedCallback _bought;
};

}
