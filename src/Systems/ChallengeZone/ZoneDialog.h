#pragma once

#include "src/Systems/ChallengeZone/ZoneParts.h"

namespace ravo {

class GuideOverlay;

/// The challenge zone: the season's games side by side, and the ways to league, store and rules. Always in landscape.
class ActivityB_Zone_Dialog : public ZonePopup {
public:
    explicit ActivityB_Zone_Dialog(const Value& data);
    void loadControls() override;
    void place() override;
    void show(double delay) override;
    void onClose() override;

private:
    void onClosing() override;
    void listen();
    void configClubEntry();
    void configCards();
    void updateRank();
    void updateStorePoints();
    void updateBirthdayEgg();
    void appear();
    void onChoose(const Value& choice);

    void showGuide();
    void showGuideStep(int step);
    void finishGuideStep(int step);
    void setCardCoversShown(bool shown);
    void showFollowUps();

    std::string _from;
    NodeHandle _time, _rank, _shop, _cards, _info;  // the guide lifts them out of their paths
    NodeHandle _egg;
    Handle<GuideOverlay> _guide;
    bool _waitsForChoice = false;
};

}
