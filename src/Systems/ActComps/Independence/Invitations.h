#pragma once
// Prizes for inviting friends: by their number, and for what they achieve. The server's record picks the variant.

#include "engine/base/Handle.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <string>

namespace ravo {

struct PlainPage;

class Invitations : public Tracked {
public:
    void load();
    void reset();

    void setMultiShareInviteData(const Value& record);
    Value getMultiShareInviteData() const;
    bool getMultiShareInviteIsNew() const { return _state.isNew; }  ///< he plays "multi_share_invite2"

    /// While an update is on its way the player waits for it, and the data and the callback are dropped.
    void showMultiShareDialog(const Value& data = {}, Once<> callback = {});

    void sendCollectInviteNumPrize(int64_t index);  ///< from 0
    void sendCollectInviteMissionPrize(int64_t index, int64_t num);
    void sendSetInvitedFrom(const Value& from);
    void sendUpdateInvitePrize(bool from_main = false);  ///< `from_main`: the open dialog asks

private:
    void setMultiShareInviteIsNew(const Value& record);
    void onCollectInviteNumPrize(const Value& data);
    void onCollectInviteMissionPrize(const Value& data);
    void onUpdateInvitePrize(const Value& reply);
    std::string variant() const;
    void offerWhenOutOfCoins(Once<> next) const;
    void fill(PlainPage& page);
    void fillCodeEntry(PlainPage& page);

    struct State {
        Value record;
        Value numPrizePlace;  // of the last one asked for, from 1
        bool isNew = false;
        bool isUpdating = false, isUpdateFromMain = false;
        bool isAwaited = false;  // the dialog opens after the update
    } _state;
};

}
