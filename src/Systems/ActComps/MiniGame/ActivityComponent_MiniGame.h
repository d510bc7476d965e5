/*
 * The overrides take in server replies, the private setters store them in _state, and the getters
 * turn the stored fields into plain numbers for the popups. Replacing _state is therefore a full
 * reset, including the mark that a collect popup is open.
 */
#pragma once
// Mini game mania: a spin mission whose prize is a play of a side game.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

class ActivityComponent_MiniGame : public ActivityComponent, public Single<ActivityComponent_MiniGame> {
public:
    void load() override;
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void onStatusSync(const Value& data) override;
    void onPickOrSendInbox(const Value& data) override;
    void onCollectStore(const Value& data) override;
    void updateBet(double bet, double base_bet) override;

    int getMiniGameManiaABtest() const { return static_cast<int>(_state.info["ab_test"].asInt()); }  ///< 0: not offered
    // The server counts prizes from 0 and the texts from 1, so prize 4 gives 5.
    int getMiniGameManiaPrizeType() const { return static_cast<int>(_state.info["prize"].asInt()) + 1; }
    int getMiniGameManiaTaskType() const;  ///< 1 to 5
    double getMiniGameManiaMinBet() const { return _state.mission["min_bet"].asNumber(); }
    double getMiniGameManiaTarget() const { return _state.mission["target"].asNumber(); }
    double getMiniGameManiaProgress() const { return _state.mission["progress"].asNumber(); }
    bool isMissionComplete() const;  ///< its prize waits

    /// Once the mini-game centre has it.
    static void enterSmokingHot(std::string_view source);

private:
    void setMiniGameManiaData(const Value& info, bool login);
    // The flag decides how a complete mission is offered: queued when true, opened at once when
    // false.
    void setMiniGameManiaMission(const Value& mission, bool login);
    void showCollectStep(Once<> callback = {});
    void fillMission(PlainPage& page);
    void playMiniGameManiaByPrize(const Value& reward);

    struct State {
        Value info, mission;
        // True from the opening of a collect popup until it closes; meanwhile showCollectStep
        // opens no other.
        bool collectShows = false;
    } _state;
};

}
