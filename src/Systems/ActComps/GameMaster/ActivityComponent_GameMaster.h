#pragma once
// The game master: timed deals in certain slots, and his day with its mission.

#include "src/Event/EventGroup.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"

#include <map>

namespace ravo {

namespace EVENTNAMES {
EVENTS(LOBBY, GAME_MASTER_CHIPS_BUY)
}

class Node;
struct PlainPage;

/// A slot's theme derives from this when it has a show of its own for the start of a deal.
class MasterGameStart {
public:
    virtual ~MasterGameStart() = default;
    virtual void showMasterGameStartPopup() = 0;
};

class ActivityComponent_GameMaster : public ActivityComponent, public Single<ActivityComponent_GameMaster> {
public:
    void load() override;
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void onSchedule(const Value& daily_config) override { setActivityDataGameMaster(daily_config); }
    void setActivityDataGameMaster(const Value& daily_config);
    void onVideoPaid(const Value& reply);
    void onStatusSync(const Value& data) override;
    void actionOnEnterTheme(int themeId) override;

    // Deals. Times are seconds left; negative without a deal.
    virtual int64_t getGameMasterTime(int themeId) const;
    int64_t getAllGameMasterTime() const { return _state.allGameMasterDealTime - serverSeconds(); }
    bool isGameMasterDealTheme(int themeId) const { return getGameMasterTime(themeId) > 0; }
    bool isMasterTheme(int themeId) const;  ///< it is one of the day's master games, or its deal runs
    int64_t getWinPercent() const { return _state.winPercent; }  ///< by which his wins are higher
    int64_t getDealMinutes() const;                              ///< that the deal brings, and each coin pack with it
    const Value& getMasterGames() const { return _state.masterGames; }
    void setGameMasterDealData(const Value& data);
    void setAllThemeGameMasterDealData(const Value& data);
    /// Extends the deals of all game-master slots to the end of the all-theme deal.
    void updateAllThemeGameMasterDealData(bool activate, bool is_init);
    /// It runs at once: who has bought it elsewhere is shown how much is left, and the way to the slot.
    void showBoughtTime(Once<> next);
    /// A popup elsewhere has told him of his time in that slot: its next entry doesn't tell him again.
    void setSlotTold(int slot) { _state.slotTold = slot; }

    // Time for chips: {chips_cost, chips_benefit}.
    const Value& getGameChipBuyData() const { return game_master_chips_data; }
    std::pair<double, double> getGameChipBuyDataBuyIndex(int index) const;  ///< price and time; from 1

    // The day.
    const Value& getGMDay41005Info() const { return _state.GM_day_41005_info; }
    void configGMDayThemeLoading(Node& parent, int themeId) const;  ///< its banner, on a slot's loading view
    static void sendCollectGmPrize() { activities::sendOnce("collect_gm_prize"); }

private:
    void startDeal(int tid);
    void onCollectGmPrize(const Value& data);
    void fillAddTime(PlainPage& page) const;
    void onConsumeChips(const Value& data) override;
    void fillDay(PlainPage& page) const;

    struct State {
        std::map<int, int64_t> gameMasterDealTime;  // ends, by slot
        int64_t allGameMasterDealTime = 0;
        int64_t winPercent = 0;
        int slotTold = 0;
        Value masterGames = Value::list();
        Value GM_day_41005_info;
    } _state;
    Value game_master_chips_data;  // outlasts a login
};

}
