#pragma once
// The gifts that the server holds in the player's inbox, and those that come with a push message. Collecting a gift
// either pays its prize or hands its record to the feature that plays it. docs/protocol/gifts.md.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Hosts/Gift/PushedGifts.h"

#include <set>
#include <string>
#include <vector>

namespace ravo {

struct PlainLine;

class GiftControl : public Single<GiftControl> {
public:
    virtual ~GiftControl() = default;
    virtual void reset() {
        _gifts = {};
        _collecting.clear();
    }

    virtual void getGiftList(int reason = 0);  ///< asks the server for it, unless its login has brought none
    virtual void refreshGiftList(bool /*force*/ = false) { getGiftList(); }
    void takeGiftList(const Value& reply);
    std::vector<PlainLine> inboxLines() const;
    virtual void refreshLobbyFooterCount();
    virtual bool isGiftTypeById(const Value& kind, const Value& type) const;
    static void collectGift(const Value& gift_id);
    void onGiftCollected(const Value& reply);

    // --- Push messages: {id, key}
    virtual void collectBroadcastCoins(const Value& pair);  ///< a gift
    void collectRecallCoins(const Value& pair);             ///< coins for coming back
    void collectWaitingCoins() { _pushed.claimWaiting(); }  ///< of messages that have not paid yet
    void onPushedCoins(const Value& reply);
    virtual void removeInstance() { reset(); }  ///< the player goes over to another account

private:
    void collectAndStay(const Value& gift_id);

    Value _gifts;                       // [{gift_id, gift_type, count, prize, source, activity}]
    std::set<std::string> _collecting;  // gift_ids of prizes that are being paid
    PushedGifts _pushed;
};

}
