/*
 * Connects the lobby to the day's activity schedule. load() hooks the object into the footer, the
 * lobby's enter handlers, the event centre and a one-second timer, and from then on those call
 * back into it. A new schedule reaches onNewSchedule(), which decides whether the day's popups are
 * due. The footer, store and promotion methods hold no lists of their own but read what
 * activityCenter() and the activity registry have at the moment of the call.
 */
#include "src/Hosts/ActivityCenter/ActivityLobby.h"

#include "engine/render/Texture.h"
#include "engine/scene/Sprite.h"
#include "engine/storage/Files.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Model/User.h"

namespace ravo {

namespace {

// The handler added in load() and the data queued in onNewSchedule() meet through this key, so
// both must use the same one.
constexpr std::string_view kDayPopupsEntry = "activity_popups";

}

void ActivityLobby::load() {
    // The footer keeps a function, not a list, so each refresh computes the icons anew. The
    // function captures this, so the object has to outlive the footer's use of it.
    LobbyFooterControl::getInstance().setList([this] { return getFooterIconList(); });
    LobbyThemeControl::getInstance().addEnterHandler(
        kDayPopupsEntry,
        [](const Value& data, Once<> next) {
            activityPopups().popupActivityDialogs(data.has("is_login"), std::move(next));
        },
        EnterOrder::Offers);
    EventCenter& events = EventCenter::getInstance();
    events.registerEvent(EVENTNAMES::ACTIVITY_C::ON_SET_ACTIVITY_DATA, "ActivityLobby",
                         [this](const Value& data) { onNewSchedule(data.has("is_login")); });
    events.registerEvent(EVENTNAMES::THEMECONTROL::THEMECONTROL_LEVELUP_ENDED, "ActivityLobby", [] {
        const int comebackType = activityFacts().getComebackUserType();
        if (comebackType != 3 && comebackType != 4) activityPopups().showHotTodayDialog(false);
    });
    timers().addLoopCallFunc(
        "ends", 1, [this] { followEnds(); }, "ActivityLobby");
}

void ActivityLobby::followEnds() {
    const int64_t now = serverSeconds() - 1;  // then the server has noticed too
    // The exchange hands over the previous bound while storing the new one, so successive checks
    // cover adjoining spans. At server second 100 the upper bound is 99; a second later the call
    // asks about 99 to 100.
    if (activityCenter().hasEndBetween(std::exchange(_endsSeen, now), now))
        JackpotControl::getInstance().keepAliveFunc();
}

void ActivityLobby::reset() {
    // Only the rotation of the cards starts afresh; the day and the last checked end are kept.
    // With the time at 0 the next slideAdvertise() need not wait out the interval.
    _advertiseNodeList.clear();
    _lastSlideTime = 0;
    _adTurns = 0;
}

void ActivityLobby::onNewSchedule(bool is_login) {
    const double today = User::getInstance().getLastDayTs();
    // The day is stored before the early return, at a login too. A later schedule of the same day
    // without a login therefore stops at the next line, while the first one after the day changes
    // goes on.
    const bool isNewDay = std::exchange(_scheduleDay, today) != today;
    if (!is_login && !isNewDay) return;
    activities::addEnterHandleData(kDayPopupsEntry, Value::map({{"is_login", is_login}}));
    // The data is queued first so that the enter handlers started here find it. Outside the lobby
    // it is only queued, and at a login this method starts no handlers itself.
    if (!is_login && isInLobby()) LobbyThemeControl::getInstance().handleEnterLobby();
}

// ---- The footer ----

std::vector<int> ActivityLobby::getFooterIconList() const {
    // New users get fixed footers whatever the schedule says. The UGQ check comes first, so the ad
    // reward matters only once that is available.
    if (const UserGuideControl& guide = UserGuideControl::getInstance(); guide.isNewUser()) {
        if (!guide.isUGQAvailable()) return {42, 3, 37, 7, 24, 4, 29, 25, 40, 2, 6, 39, 41, 22};
        if (activityFacts().isAdRewardAvailable()) return {42, 3, 37, 23, 29, 4, 38, 25, 40, 7, 6, 24, 41, 2};
        return {42, 3, 37, 23, 24, 4, 29, 25, 40, 7, 6, 39, 41, 2};
    }
    const DailyLists& lists = activityCenter().lists();
    // An open lounge is not enough: with an empty high list the ordinary one is used.
    const bool isHigh = LobbyControl::getInstance().isLoungeAvailable() && !lists.footerIconListHigh.empty();
    return isHigh ? lists.footerIconListHigh : lists.footerIconList;
}

void ActivityLobby::setFooterLoginTag() const {
    // These keys must stay the tag plus "_tag", because getFooterLoginTag() builds them that way.
    // The schedule calls this at login, so the stored counts are those of the login and do not
    // follow later changes.
    libMM::setIntegerForKey("ad_marquee_tag", activityFacts().adWheelSpins());
    libMM::setIntegerForKey("ad_reward_tag", activityFacts().adRewardVideos());
}

std::optional<int64_t> ActivityLobby::getFooterLoginTag(std::string_view tag) const {
    if (tag != "ad_reward" && tag != "ad_marquee") return std::nullopt;
    return libMM::getIntegerForKey(std::string(tag) + "_tag");
}

// ---- The store ----

void ActivityLobby::setEnterStoreActivity(std::string_view name) const { activityCenter().enterStoreActivity = name; }
const std::string& ActivityLobby::getEnterStoreActivityName() const { return activityCenter().enterStoreActivity; }
const std::string& ActivityLobby::getStoreMainActivity() const { return activityCenter().lists().storeMainActivity; }

bool ActivityLobby::isEnterFromCActivity(std::string_view name) const {
    // An empty name asks whether the store was entered from any activity at all.
    return name.empty() ? !getEnterStoreActivityName().empty() : getEnterStoreActivityName() == name;
}

bool ActivityLobby::needToStoreLeft() const {
    return isEnterFromCActivity("journey_candy_deal") || isEnterFromCActivity("rocket_helmets");
}

std::string ActivityLobby::getActivityPromotionName() const {
    // The first entry that passes wins, so the order of the registry is the order of preference.
    for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries()) {
        const std::string& name = entry.name;
        if (entry.promotion_config.empty()) continue;
        if (name == "theme_pre_sale" && activityFacts().isShowThemePreSaleMbType()) continue;
        if (name == "c_21101" && activityCenter().getActivityTID(name) == 2) continue;
        // An offer that is always open, as the comeback upgrade is, counts only for those to whom it is made.
        if (activityCenter().canPlay(name) && activityCenter().getActivityEnableByID(name)) return name;
    }
    return {};
}

std::string ActivityLobby::getActivityPromotionDialog(std::string_view name) const {
    const std::string promotion = name.empty() ? getActivityPromotionName() : std::string(name);
    // "rocket_helmets" gives "rocket_helmets_promotion". When nothing is promoted the result stays
    // empty, so callers don't get a bare suffix.
    return promotion.empty() ? promotion : promotion + "_promotion";
}

Value ActivityLobby::getActivityPromotionConfig(std::string_view name) const {
    // A name that is passed in is looked up as it is, without asking whether the activity can be
    // played now. An unknown name gives an empty map.
    const auto* entry = ActivityCenterControl::getEntry(name.empty() ? getActivityPromotionName() : std::string(name));
    return entry ? entry->promotion_config : Value::map();
}

// ---- For the activities' screens ----

void activities::updateResByConfig(Node* node, const Value& config, const std::string& ac_path) {
    auto* sprite = dynamic_cast<Sprite*>(node);
    if (!sprite || ac_path.empty()) return;
    const std::string image = ac_path + "/" + config["path"].asText();
    const std::string sheet = ac_path + "/" + config["pack"].asText() + ".plist";
    // This sprite is never put on screen; it only carries the new frame. If the type is neither of
    // the two, or the texture file does not exist, it stays null and the node keeps its look.
    Own<Sprite> other;
    if (config["type"].text() == "texture" && app().files().exists(image)) other = Sprite::create(image);
    if (config["type"].text() == "sprite") {
        // The sheet has to be loaded before the sprite is created, since the "#" name refers to a
        // frame inside it.
        if (app().files().exists(sheet)) app().frames().loadSheet(sheet);
        other = Sprite::create("#" + image);
    }
    if (!other) return;
    // The stretched kind is also a Sprite, so it must be tested first, or it would take the plain
    // branch and not have its size kept.
    if (auto* stretched = dynamic_cast<Scale9Sprite*>(sprite))
        stretched->setFrameKeepingSize(other->frame());
    else
        sprite->setFrame(other->frame());
}

}
