#pragma once
// The halloween token store. Tokens are earned for some days, can then only be spent, and after the end turn into
// coins.

#include "src/Event/EventGroup.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

namespace EVENTNAMES {
EVENTS(HALLOWEEN_STORE, COLLECT_FREE_TOKEN, COLLECT_PUSH_GRAPH, COLLECT_RATIO, ACTIVE_RATIO, HIDE_NEW)
}

struct HalloweenStoreItem {
    int id = 0;  ///< its place in the server's list, from 0
    Value prize;
    int64_t level = 0, price = 0;
    int64_t most = 0, redeemed = 0;
    int64_t floor = 0;
    bool isSpecial = false, isDoubleSale = false;

    bool isSoldOut() const { return most == redeemed; }
};

class HalloweenStore {
public:
    static constexpr const char* kActivity = "halloween_store";
    static constexpr std::string_view kReminderSetting = "halloween_store_reminder";  ///< when it last showed

    void load();
    void take(const Value& data, std::string_view from);
    static void announceTokens(const Value& data, bool showAnim);
    void updateBet(double bet, double base_bet) const;
    void queueLoginPopup() const;

    // The record.
    void setHalloweenStoreData(const Value& record);
    const Value& getHalloweenStoreData() const { return _record; }
    /// Floor by floor; what is sold out follows the highest open floor.
    std::vector<HalloweenStoreItem> getHalloweenStoreInfo(bool onlyRedeemable = false) const;
    std::map<int, int> getHalloweenStoreDataIndex() const;  ///< by an item's id its place in that list, from 1
    bool canRedeem(const HalloweenStoreItem& item) const;

    int64_t getHalloweenStoreToken() const { return _record["token"].asInt(); }
    int64_t getHalloweenStoreAllToken() const { return _record["all_token"].asInt(); }
    int64_t getHalloweenStoreBcToken() const { return _record["bc_token"].asInt(); }
    int64_t getHalloweenStoreFloor() const { return _record["floor"].asInt(1); }
    double getHalloweenStoreCoins() const;  ///< what the tokens are worth after the end
    void addHalloweenToken(const Value& data);
    void addHalloweenStoreToken(int64_t tokens);

    const Value& getHalloweenRatioList() const { return _record["ratio_list"]; }
    const Value& getHalloweenFristFlag() const { return _record["first_flag"]; }
    const Value& getHalloweenStoreActivity() const { return _record["effect_activity"]; }
    const Value& getHalloweenMissionList() const { return _record["mission_token"]; }
    const Value& getHalloweenFreeBoxInfo() const { return _record["free_box"]; }
    const Value& getHalloweenPushGraph() const { return _record["push_graph"]; }
    const Value& getHalloweenPushGraphCollected() const { return _record["push_graph_collected"]; }
    bool getHalloweenFreeBoxCollected() const { return _record["free_box_collected"].asInt(1) == 1; }
    bool getHalloweenGameStart() const { return _record["game_start"] == 0; }  ///< a discount card can be drawn
    bool getHalloweenHasRatioActive() const { return _record["ratio_get"] == 1; }
    bool getHalloweenRatioActive() const { return _record["ratio_active"] == 1; }
    bool hasUnseenSource() const;

    // The periods.
    static bool showHalloweenStore() { return activities::canPlay(kActivity) && activities::isInstalled(kActivity); }
    bool isHalloweenStoreAvailable() const { return _record["available_token"] == 1; }  ///< tokens can be earned
    bool isHalloweenMissionCanShow() const { return showHalloweenStore() && isHalloweenStoreAvailable(); }
    int64_t shownTimeLeft() const;  ///< in which tokens can be earned, then in which they can be spent
    bool canShowFinalHalloweenStore() const { return _record["final_chance"] == 1; }
    bool isHalloweenStoreEnd() const { return _record["end"] != 0; }
    bool canShowHalloweenStoreReminder() const;
    bool canShowHalloweenStoreLastChance() const;

    static void sendCollectHalloweenStore(const Value& data);  ///< {item_id, count}
    static void sendCollectHalloweenStoreFreeToken();
    static void sendCollectHalloweenStorePushGraph();
    static void sendCollectHalloweenStoreChooseRatio();
    static void sendCollectHalloweenStoreActiveRatio(bool active);
    static void sendCollectHalloweenStoreFirstFlag();
    static void sendEndHalloweenStore();

private:
    void onCollectHalloweenStore(const Value& reply);
    void onCollectHalloweenStoreFirstFlag(const Value& reply);
    void onEndHalloweenStore(const Value& reply);
    void showInLobby(std::string_view dialog, Once<> next) const;

    Value _record;
    std::vector<HalloweenStoreItem> _items;
};

void loadHalloweenStoreScreens(HalloweenStore& store);  ///< its popups and its icon

}
