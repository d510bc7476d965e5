#pragma once
// What the challenge shows when the player enters the lobby: the end of a season, then the league's prize.

#include "engine/base/Handle.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

namespace ravo {

class ChallengePopups : public Tracked {
public:
    ~ChallengePopups() { _whenDone.drop(); }
    void reset();

    void queueSeasonEnd() { _seasonEndWaits = true; }
    void addCheckRankPrizeData(const Value& lastRanking);
    void handleBDialog(Once<> done);  ///< the lobby's handler "b_dialog"
    bool isRunning() const { return _running; }

    /// Opens "b_zone_prize" when the record has a prize; else the callback comes at once.
    void checkRankPrize(const Value& lastRanking, Once<> callback = {});
    /// The payload: {choose_prize_list}, a pick for each of the eight tiers: 1 stamp, 2 byd, 3 atw, 0 none.
    void sendCollectBSystemRankingPrize(const Value& payload);
    void onCollectBPrize(const Value& reply);

private:
    void showNext();

    bool _seasonEndWaits = false;
    Value _rankPrize;
    bool _claimed = false;  // until the reply: a keep-alive may still carry the prize
    bool _running = false;
    int _logins = 0;  // popups of an earlier one don't go on
    Once<> _whenDone;
};

}
