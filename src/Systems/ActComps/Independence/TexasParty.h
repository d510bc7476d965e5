#pragma once
// Texas party: each draw brings a prize and a special card; a card of every suit wins the special prize.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "engine/scene/Node.h"

namespace ravo {

struct PlainPage;

class TexasParty {
public:
    void load();
    void reset() { _state = {}; }

    void setTexasPartyData(const Value& record) { _state.record = record; }
    void setTexasPartyReData(const Value& status);  ///< a purchase's draw; an earlier one that waits goes first
    Value getTexasPartyData() const;
    /// Opens the draw of a status record. The callback comes at once when there is none to show.
    void showTexasPartyRes(const Value& data, Once<> callback = {});

    // Kept on the device: the last draw that was shown, and whether the free draw was made.
    int64_t getTexasPartyCard() const;
    int64_t getTexasPartyCardIndex() const;
    int64_t getTexasPartyCardFreeTip() const;
    void setTexasPartyCard(int64_t suit);
    void setTexasPartyCardIndex(int64_t index);
    void setTexasPartyCardFreeTip(int64_t shown);

    /// A view that shows a purchase's draw itself: while it lives, no popup opens for one.
    void setTexasPartyNode(Node* node);
    Node* getTexasPartyNode() const { return _state.view.get(); }

    void sendCollectPurchaseTexasParty(const Value& data = {});
    void sendFreeTexasParty(const Value& data = {});
    void sendTexasPartyCoins(const Value& data = {});

private:
    void onCollectTexasParty(const Value& data);
    void onCollectTexasPartyFree(const Value& data);
    void onCollectTexasPartyCoin(const Value& data);
    bool takeCards(const Value& status, const Value& draw);
    void rememberDraw(const Value& draw);
    void fill(PlainPage& page);

    struct State {
        Value record;
        NodeHandle view;
    } _state;
};

}
