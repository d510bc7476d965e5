#pragma once
// What the activities give the lobby and the store: ad columns, cards, the footer's list, the running promotion.

#include "engine/App.h"
#include "engine/base/Handle.h"
#include "engine/base/Value.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

class Node;
struct ActivityConfigEntry;
struct ScheduledActivity;

struct AdCard {
    int type = 0;       ///< the activity's id
    std::string image;  ///< the server's picture; mostly empty
    bool operator==(const AdCard&) const = default;
};
using AdColumn = std::vector<AdCard>;  ///< cards that take turns in one place

class ActivityLobby : public Single<ActivityLobby> {
public:
    void load();  ///< the footer's list, and the day's popups at login, at the day change and after a level-up
    void reset();

    // Ad columns (Rules/LobbyAds.cpp).
    /// The server's slots and the client's own cards, from the left; no column is empty. Fetches their packages.
    std::vector<AdColumn> getAdvertiseInfo() const;
    std::vector<AdColumn> dealLobbyShowInfo() const;  ///< the server's slots that show
    std::vector<int> addAdvertiseNotConfigButShow(std::vector<int> ids) const;
    bool isAdInLobbyShowInfo(int id) const;  ///< the server places it
    bool getAdvEnableByID(int id) const;
    bool getAdvShowLobbyByID(int id) const;
    bool isAdvHDownloadActivity(int id) const;
    std::string getAdvResourceKeyByID(int id) const;  ///< "" unless its ad's art is its package
    bool hadDownloadedAdvV(int id) const;
    bool isAdvertiseAvailable() const;
    std::optional<int> getAdvertiseZorlexTid() const;
    void addAdvertiseNode(Node& node, std::function<void()> slideFunc);  ///< for as long as the node lives
    void slideAdvertise();                                               ///< at most once in two seconds
    size_t adTurns() const { return _adTurns; }                          ///< how often they have slid
    void addSpineToHAdv(std::string_view activity_name, Node& parent) const;

    // The display list: a card for each running activity (Rules/LobbyDisplay.cpp).
    std::vector<ScheduledActivity> getLobbyDisplayList() const;  ///< fetches the packages of the client's own cards
    bool showLobbyDisplay() const;
    void addConfigToDisplayList(std::string_view place, std::string_view part,
                                std::vector<ScheduledActivity>& list) const;
    void showDisplayAction(int activity_id, std::string_view activity_name) const;
    const ActivityConfigEntry* getLobbyDisplayConfig(int activity_id) const;  ///< null for an unknown id
    void setNewUserDisplayActivity() { _isNewUser = true; }
    bool isNewUser() const { return _isNewUser; }
    double getLeftLabel() const;  ///< the player's experience in the Razodod Uzederezu
    int getDailyMissionFinish() const;

    // The footer.
    std::vector<int> getFooterIconList() const;
    void setFooterLoginTag() const;
    std::optional<int64_t> getFooterLoginTag(std::string_view tag) const;  ///< "ad_reward" or "ad_marquee"

    // The store. A name that is left out is that of the running promotion.
    void setEnterStoreActivity(std::string_view name) const;
    void resetEnterStoreActivity() const { setEnterStoreActivity({}); }
    bool isEnterFromCActivity(std::string_view name = {}) const;  ///< left out: from any
    const std::string& getEnterStoreActivityName() const;
    bool needToStoreLeft() const;
    const std::string& getStoreMainActivity() const;
    std::string getActivityPromotionName() const;                              ///< empty: no promotion runs
    std::string getActivityPromotionDialog(std::string_view name = {}) const;  ///< its deal's key, or empty
    Value getActivityPromotionConfig(std::string_view name = {}) const;

private:
    struct AdNode {
        Handle<Node> node;
        std::function<void()> slideFunc;
    };
    void onNewSchedule(bool is_login);
    void followEnds();  ///< what has ended is to leave the screen before the next heartbeat

    std::vector<AdNode> _advertiseNodeList;
    double _lastSlideTime = 0;  // server milliseconds
    size_t _adTurns = 0;
    double _scheduleDay = 0;  // of the last schedule
    int64_t _endsSeen = 0;    // server seconds until which ends have been followed
    bool _isNewUser = false;
};

inline ActivityLobby& activityLobby() { return ActivityLobby::getInstance(); }

namespace activities {

/// Gives a sprite another image of a package: {type: "texture" or "sprite", path, pack}. A missing one changes nothing.
void updateResByConfig(Node* node, const Value& config, const std::string& ac_path);

}

}
