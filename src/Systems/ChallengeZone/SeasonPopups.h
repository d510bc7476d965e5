#pragma once
// The popups between two seasons of the league.

#include "src/Systems/ChallengeZone/ZoneParts.h"

namespace ravo {

/// Tells of a promotion or a demotion.
class SeasonResultPopup : public ZonePopup {
public:
    explicit SeasonResultPopup(const Value& data);  ///< {up, rank_level}
    void loadControls() override;
    void onBackKey() override { hide(); }

private:
    Value _result;
};

class SeasonEndPopup : public ZonePopup {
public:
    SeasonEndPopup();
};

/// The coins of last season's place. Its callback goes on to the choice of prizes.
class SeasonPrizePopup : public ZonePopup {
public:
    explicit SeasonPrizePopup(const Value& lastRanking);
    void loadControls() override;
    void show(double delay) override;

private:
    void collect();
    Value _lastRanking;
};

}
