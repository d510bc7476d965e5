#pragma once
// The inbox of gifts.

#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

class GiftControl : public Single<GiftControl> {
public:
    virtual ~GiftControl() = default;
    virtual void reset() {}

    virtual void getGiftList(int /*reason*/ = 0) {}  ///< asks the server for it
    virtual void refreshGiftList(bool /*force*/ = false) {}
    virtual void refreshLobbyFooterCount();
    virtual bool isGiftTypeById(const Value& /*kind*/, const Value& /*type*/) const { return false; }
    virtual void collectBroadcastCoins(const Value& pair);  ///< a push message's {id, key}
    void onPushedCoins(const Value& reply);
    virtual void removeInstance() {}  ///< the player goes over to another account
};

}
