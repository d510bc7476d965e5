#pragma once
// The Christmas tree (60037): tokens decorate the player's own tree, and one that he shares with a partner.

#include "src/Systems/ActComps/Holidays/Holidays.h"

namespace ravo {

class ChristmasTree {
public:
    enum PrizeType { OwnPrize = 1, SharedPrize, EndlessPrize, FinalPrize };
    struct UnseenInvitations {
        int count = 0;
        Value first;
    };

    void load();
    void reset() { _state = {}; }

    void updateActivity60037Data(const Value& data);
    void takeSyncedStatus(const Value& status);  ///< announces any change of the partner
    const Value& getActivity60037Data() const { return _state.activity_60037; }
    int64_t get60037TokenCount() const { return _state.activity_60037["token"].asInt(); }
    int64_t partnerId() const { return _state.activity_60037["cooperate_user_id"].asInt(); }  ///< 0: none
    double sharedProgress() const;
    bool isSharedFinished() const;  ///< stars would bring it nothing more
    bool CanCollect60037CooperatePrize() const;
    void show60037MainDialog(Once<> callback = {}, bool overlap = false) const;

    // Playing.
    void sendChristmasTreeSpin(const Value& data);              ///< {multi, spin_type: "single" or "cooperate"}
    void sendChristmasCollectProgressPrize(const Value& data);  ///< {type, index}
    void sendChristmasGetRankingList();
    bool check60037Rank();  ///< the same, throttled; true when it has sent

    // Finding a partner.
    void sendChristmasGetActivityList();
    bool tryGetNewChristmasActivityList();  ///< the same, throttled
    /// The callback runs when the invitation has gone out, and perhaps never.
    void sendChristmasInviteCompanions(const Value& id, Once<> callback = {});
    void sendChristmasGetAllInvitationData();
    void sendChristmasReplyInvitation(const Value& data);  ///< {user_id, agree}
    void sendCashClubActivityInvite(const Value& data);    ///< {type, ...}
    UnseenInvitations get60037InviteRedCount() const;
    void markInvitationsSeen() const;

private:
    bool takeList(const Value& list, std::string_view field, std::string_view event);
    bool takeInvitations(const Value& data);
    void onSendChristmasGetRankingList(const Value& data);
    void onSendChristmasGetActivityList(const Value& data);
    void onSendChristmasInviteCompanions(const Value& data);
    void onSendChristmasGetAllInvitationData(const Value& data) { takeInvitations(data); }
    void onSendChristmasReplyInvitation(const Value& data);
    void onSendChristmasTreeSpin(const Value& data);
    void onSendChristmasCollectProgressPrize(const Value& data);

    static constexpr int64_t kListInterval = 10;
    struct State {
        Value activity_60037 = Value::map();
        RequestThrottle ranking{kListInterval}, recommended{kListInterval};
        ParkedCallback invited;
    } _state;
};

void loadChristmasTreeScreens();

}
