#pragma once
// The popups between two seasons of the league.

#include "src/Systems/ChallengeZone/ZoneParts.h"

namespace ravo {

/// Tells of a promotion or a demotion.
class ActivityB_Zone_Season_Result_Pop : public ZonePopup {
public:
    explicit ActivityB_Zone_Season_Result_Pop(const Value& data);  ///< {up, rank_level}
    void loadControls() override;
    void onBackKey() override { hide(); }

private:
    Value _result;
};

class ActivityB_Zone_End_Pop : public ZonePopup {
public:
    ActivityB_Zone_End_Pop();
};

/// The coins of last season's place. Its callback goes on to the choice of prizes.
class ActivityB_Zone_Prize_Pop : public ZonePopup {
public:
    explicit ActivityB_Zone_Prize_Pop(const Value& lastRanking);
    void loadControls() override;
    void show(double delay) override;

private:
    void collect();
    Value _lastRanking;
};

}
