#pragma once
// The level-up speed race, also called the knight race. Its record is in the centre's store.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

class ActivityComponent_LupSpeed : public ActivityComponent, public Single<ActivityComponent_LupSpeed> {
public:
    void load() override;
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void actionOnFinishSpin(const Value& data) override;

    void sendKnightRaceStatu();
    void sendEndKnightRaceStatu(Once<> callback = {});

    int64_t getKnightRaceTurnLeftTime() const;  ///< seconds; negative once the turn is over
    bool canCollectKnightRace() const;          ///< the turn has ended
    bool canICollectKnightRace() const;         ///< the player has finished among the first three
    bool isShowTriggerPop() const;              ///< this turn was announced

private:
    bool isTurnOver() const { return canCollectKnightRace() || canICollectKnightRace(); }
    void showRace(Once<> callback = {});
    void fillRace(PlainPage& page);
    void onKnightRaceStatus(const Value& data);
    void onEndKnightRaceStatus(const Value& data);

    struct State {
        ParkedCallback ended;
        bool popupWaits = false;
    } _state;
};

}
