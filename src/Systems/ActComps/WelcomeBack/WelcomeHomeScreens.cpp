/*
 * Turns the quest's record into popups, lobby entries, slot notices and a sidebar icon, and sends
 * the player's taps back as collect requests or guide steps. Pages are filled from the record
 * whenever they are opened or refreshed, so they hold no quest state of their own. Replies come
 * back as quest events, on which the next prize is shown and the guide moves on. The callbacks
 * registered here keep a reference to the quest, so it has to outlive them.
 */
#include "src/Systems/ActComps/WelcomeBack/WelcomeHomeScreens.h"

#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Hosts/ActivityTheme/ThemeATip.h"
#include "src/Model/Themes.h"
#include "src/Systems/ActComps/UserGuide/ActivityComponent_UserGuide.h"
#include "src/Systems/ActComps/WelcomeBack/WelcomeHome.h"
#include "src/UI/Language/LanguageController.h"

namespace ravo {

namespace {

namespace QuestEvent = EVENTNAMES::WELCOME_HOME;
using QuestState = WelcomeHomeRecord::State;

constexpr const char* kHomePicture = "heart";
constexpr int kSlotMission = 27;

// ---- Missions ----

/// The pieces of a mission's text, one a line. Kind 27 also names its slot.
std::string missionText(const WelcomeHomeRecord& record, const Value& mission) {
    // The mission's kind is part of the text's key. A kind without such a text gives an empty
    // string, not an error.
    const std::string key = "WELCOME.welcome_home" + mission["mission_type"].asText();
    if (!LanguageController::getInstance().hasLanguageString(key)) return {};
    const std::string target = COIN_PARSER(mission["progress"][1].asNumber());
    // This kind fills one piece with two values, the slot's name and the target. The others have
    // up to two pieces that each take the target, and an empty second piece adds no line break.
    if (mission["mission_type"] == kSlotMission)
        return LanguageText{key, {1, themeRow(record.getWHNewThemeId()).name, target}}.text();
    const std::string second = LanguageText{key, {2, target}}.text();
    return LanguageText{key, {1, target}}.text() + (second.empty() ? "" : "\n" + second);
}

void openQuest(const WelcomeHome& quest) { activityPopups().showActivityDialog(quest.activityName(), 0, {}, true); }

/// A notice in the slot: a mission's prize waits, or which mission is the closest (after a keep-alive, the newest).
void showMissionTip(const WelcomeHome& quest, bool is_keepalive) {
    const WelcomeHomeRecord& record = quest.record();
    PlainNoticeSettings notice{.picture = kHomePicture, .onTap = [&quest] { openQuest(quest); }};
    if (record.getWHMissionCollectCount() > 0) {
        notice.title = {"WELCOME.welcome_home_collect", {1}};
        notice.text = {"WELCOME.welcome_home_collect", {2}};
    } else if (const Value mission = record.getWHThemeTipShowData(is_keepalive)) {
        notice.title = {"WELCOME_HOME.your_mission"};
        notice.text = plain::words(missionText(record, mission));
    } else {
        return;
    }
    sidebar().pushThemeATipData(
        {.from = "welcome_home", .show = true, .cls = [notice = std::move(notice)](const Value&) -> Own<Node> {
             return std::make_unique<ThemeATip>(notice);
         }});
}

// ---- The main page ----

void addDailyLines(const WelcomeHomeRecord& record, PlainPage& page) {
    // The second version asks for the prize at once. The first opens a popup that shows it, and
    // that popup's own button sends the same request.
    const auto collect = [&record] {
        if (record.isWHV2()) return WelcomeHome::sendCollectWelcomeHomeDailyPrize();
        activities::openPopup("welcome_home_prize_normal", true,
                              Value::map({{"prize", record.getWHDailyPrizeForShow()}}));
    };
    if (record.isWHDailyPrizeCanShow())
        page.lines.push_back({.text = {"WELCOME_HOME.daily_prize", {record.getWHDailyPrizeCurrentDay()}},
                              .prize = record.getWHDailyPrizeForShow(),
                              .button = plain::collect(collect)});
    if (record.isWHPromotionCoinsCollect())
        page.lines.push_back({.text = {"WELCOME_HOME.daily_coins"},
                              .prize = record["daily_coin"],
                              .button = plain::collect(WelcomeHome::sendCollectWelcomeHomeDailyCoin)});
}

// Adds the missions of one state from all days opened so far, so the caller sets the order of the
// page by calling once for each state.
void addMissionLines(const WelcomeHomeRecord& record, PlainPage& page, QuestState state) {
    for (int day = 1; day <= record.getWHCurrentDay(); ++day) {
        for (const Value& mission : record.getWHShowMission(day).items()) {
            if (mission["collected"].asInt() != state) continue;
            // Day and place are copied, so the button still names its own mission after a refresh
            // has sorted the list anew. Both count from 1 here and from 0 in the request: the
            // third mission to come in on day 2 is sent as 2 and 1.
            const auto collect = [day, index = mission["index"].asInt()] {
                WelcomeHome::sendCollectWelcomeHomeMission(index - 1, day - 1);
            };
            page.lines.push_back({.text = plain::words(missionText(record, mission)),
                                  .progress = {mission["progress"][0].asNumber(), mission["progress"][1].asNumber()},
                                  .prize = mission["prize_config"],
                                  .button = plain::collect(collect).onlyIf(state == QuestState::kDue),
                                  .done = state == QuestState::kCollected});
        }
    }
}

// Boxes are not sorted when they are stored, so the position in the list is already the number
// that the request needs and nothing is subtracted. A box in progress is shown locked.
void addBoxLines(const WelcomeHomeRecord& record, PlainPage& page, QuestState state) {
    for (int index = 0; index < std::ssize(record.getWHBoxPrizeList()); ++index) {
        const Value& box = record.getWHBoxPrizeList()[index];
        if (box[2].asInt() != state) continue;
        page.lines.push_back(
            {.text = {"WELCOME_HOME.box", {box[0].asInt()}},
             .prize = box[1],
             .button = plain::collect([index] { WelcomeHome::sendCollectWelcomeHomePrizeList(index); }),
             .done = state == QuestState::kCollected,
             .locked = state == QuestState::kInProgress,
             .lit = true});
    }
}

/// What can be collected stands first.
void fillQuestPage(const WelcomeHome& quest, PlainPage& page) {
    const WelcomeHomeRecord& record = quest.record();
    // The guide's text holds for its first three steps, and only while the first day has a mission
    // it can point at.
    const bool isAtStart = quest.isFirstRegressionLogin() || quest.isAtGuideStep(WelcomeHome::kFirstMission);
    if (isAtStart && record.getWHMissionIsGuide())
        page.text = {"WELCOME_HOME.first_mission"};
    else if (const double closest = record.getWHMissionMaxProgress(); closest >= 0 && !record.getWHShowRed())
        page.text = {"WELCOME_HOME.closest", {static_cast<int>(100 * closest)}};
    page.progress = {static_cast<double>(record.getWHCurrentPoint()),
                     static_cast<double>(record.getWHProgressMaxPoints()), "PLAIN_POPUP.bar_points"};
    addDailyLines(record, page);
    // The states are passed in this order, not in that of their numbers, and each pass adds
    // missions before boxes.
    for (const QuestState state : {QuestState::kDue, QuestState::kInProgress, QuestState::kCollected}) {
        addMissionLines(record, page, state);
        addBoxLines(record, page, state);
    }
    // Only the next day is announced, and not when the record lacks the end of today's prize,
    // since the time left is then -1. Whole hours are cut and one is added, so 5,400 seconds read
    // as 2 and the last hour as 1.
    if (const int next = record.getWHCurrentDay() + 1;
        next <= record.getWHMaxDay() && record.getWHDailyPrizeLeftTimeByDay(next) > 0)
        page.lines.push_back(
            {.text = {"WELCOME_HOME.opens_in", {next, record.getWHDailyPrizeLeftTimeByDay(next) / 3600 + 1}},
             .locked = true});

    // This assignment replaces the page's buttons, so it has to come before the info button is
    // added.
    if (quest.getWHBuyData()) page.buttons = {plain::buy(quest.getWHBuyData())};
    page.buttons.push_back(plain::button("btn_info", {"FUND.how_it_works"},
                                         [] { activities::openPopup("welcome_home_info_dialog", true); }));
}

// ---- The guide ----

int slotOfGuide(const WelcomeHome& quest) {
    const LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    const int wanted = quest.getWHTid();
    return lobby.canPlayByID(wanted) ? wanted : lobby.getThemeId(1);
}

// One popup serves both steps: the greeting's button only moves the guide on, and the page is
// filled again on guide_index. The slot comes from the data that the popup was opened with, so
// whoever opens it must pass tid.
void fillGuidePage(WelcomeHome& quest, PlainPage& page) {
    page.headline = {"WELCOME_HOME.missed_you"};
    if (quest.isAtGuideStep(WelcomeHome::kGreeting)) {
        page.text = {"WELCOME_HOME.days_away", {quest.record().getWHWithoutLoginDay()}};
        page.buttons = {plain::button("btn_next", {"COMMON_BUTTON.great"},
                                      [&quest] { quest.setWHGuideIndex(WelcomeHome::kEnterSlot); })};
        return;
    }
    page.text = {"WELCOME_HOME.enter_a_slot"};
    page.prize = Value::map({{"coins", quest.record().getWHThemePirzeCoins()}});
    // The first mission of the current day is shown with its prize as a foretaste; without one the
    // page has no lines.
    if (const Value& first = quest.record().getWHTaskFirPrizeList())
        page.lines = {{.text = plain::words(missionText(quest.record(), first)), .prize = first["prize_config"]}};
    page.buttons = {plain::play(static_cast<int>(page.data["tid"].asInt()))};
}

/// By closing the guide, or by entering a slot.
void leaveFirstLogin(WelcomeHome& quest) {
    if (quest.isFirstRegressionLogin()) quest.setWHGuideIndex(WelcomeHome::kFirstMission);
}

// Taking the points removes them from the record, so their popup comes once. When it opens, the
// closing words are left for a later prize. Those also need the last day to be reached, because
// days that are still empty do not count as open prizes.
void afterQuestPrize(WelcomeHome& quest) {
    if (const Value points = quest.takeConvertedPoints(); points.asInt() > 0)
        activities::openPopup("welcome_home_prize_convert", true, Value::map({{"points", points}}));
    else if (quest.record().isWHPrizeEnd() && quest.record().getWHCurrentDay() == quest.record().getWHMaxDay())
        activities::openPopup("welcome_home_prize_end", true);
}

void listenToQuest(WelcomeHome& quest) {
    const auto on = [](std::string_view event, const std::function<void()>& call) {
        EventCenter::getInstance().registerEvent(event, "WelcomeHomeScreens", call);
    };
    // The same steps serve gifts, boxes and missions: the oldest held prize is shown, and what
    // follows from it waits for the callback.
    const auto showPrize = [&quest] { quest.playCollectCommonReward([&quest] { afterQuestPrize(quest); }); };
    on(QuestEvent::FIRST_THEME, [&quest] {
        leaveFirstLogin(quest);
        activity<ActivityComponent_UserGuide>().noviceFund.setNewUserFundShowStatus();
    });
    on(QuestEvent::COLLECT_GIFT, showPrize);
    on(QuestEvent::COLLECT_BOX, showPrize);
    // The guide moves on before the prize is shown, so that closing the quest's page afterwards
    // finds it at the first prize and ends it.
    on(QuestEvent::COLLECT_MISSION, [&quest, showPrize] {
        if (quest.isAtGuideStep(WelcomeHome::kFirstMission)) quest.setWHGuideIndex(WelcomeHome::kFirstPrize);
        showPrize();
    });
    // The callback carries the last counts from one refresh to the next. Both start at 0, so the
    // first refresh in a slot can already bring a notice.
    on(QuestEvent::REFRESH_DATA, [&quest, due = 0, day = 0]() mutable {
        const WelcomeHomeRecord& record = quest.record();
        // The counts are renewed before the early return below. Otherwise a mission that came due
        // in the lobby would be announced as new at the first refresh in a slot.
        const int dueBefore = std::exchange(due, record.getWHMissionCollectCount());
        const int dayBefore = std::exchange(day, record.getWHCurrentDay());
        // At the guide's first mission the quest itself opens.
        if (!inTheme() || quest.isFirstRegressionLogin() || quest.isAtGuideStep(WelcomeHome::kFirstMission)) return;
        // Only a rise is news: going from 1 due mission to 2 brings a notice, while collecting
        // one, from 2 to 1, does not.
        if (due > dueBefore || day > dayBefore) showMissionTip(quest, true);
    });
    on(QuestEvent::END, [] {
        if (inTheme()) sidebar().removeFromBList("welcome_home");
    });
}

// ---- Rows ----

void addQuestPopups(WelcomeHome& quest) {
    const std::vector<std::string> versions{"welcome_home_v2", "welcome_home"};
    addPlainPopups({"welcome_home_popup", "welcome_home_v2_popup", "welcome_home_v2_new_trip_popup",
                    "welcome_home_v2_promotion_popup"},
                   {.fill = [&quest](PlainPage& page) { fillQuestPage(quest, page); },
                    .refreshOn = {std::string(QuestEvent::REFRESH_DATA), std::string(QuestEvent::REFRESH_PROMOTION_RED),
                                  std::string(QuestEvent::BUY_COLLECT)},
                    .onOpen = [&quest] { quest.resetWHNewTripFirstShow(); },
                    .onClose =
                        [&quest] {
                            // Closing the quest's page ends the guide only after the first
                            // mission's prize has been asked for and answered; at other steps
                            // closing changes nothing.
                            if (quest.isAtGuideStep(WelcomeHome::kFirstPrize))
                                quest.setWHGuideIndex(WelcomeHome::kGuideOver);
                        }});
    addPlainPopup({.key = "welcome_home_guide",
                   .activities = versions,
                   .fill = [&quest](PlainPage& page) { fillGuidePage(quest, page); },
                   .refreshOn = {"guide_index"},
                   .onClose = [&quest] { leaveFirstLogin(quest); }});
    addPlainPopups({"welcome_home_theme_guide_dialog", "welcome_home_v2_theme_guide_pop"},
                   {.fill = [&quest](PlainPage& page) {
                       page.headline = {"WELCOME_HOME.kept_for_you"};
                       page.prize = Value::map({{"coins", quest.record().getWHThemePirzeCoins()}});
                       page.buttons = {plain::collect(WelcomeHome::sendCollectWelcomeHomeThemeCoinsPrize).closing()};
                   }});
    addPlainPopup({.key = "welcome_home_prize_normal",
                   .fill = plain::showPrize("prize", WelcomeHome::sendCollectWelcomeHomeDailyPrize)});
    addPlainPopup({.key = "welcome_home_purchase",
                   .activities = versions,
                   .fill = plain::showPrize("prize", WelcomeHome::sendCollectWelcomeHomeCommodity)});
    addPlainPopup({.key = "welcome_home_prize_convert", .activities = versions, .fill = [](PlainPage& page) {
                       page.text = {"WELCOME_HOME.converted", {page.data["points"].asInt()}};
                   }});
    addPlainPopup({.key = "welcome_home_prize_end", .activities = versions, .fill = [](PlainPage& page) {
                       page.headline = {"PLAIN_POPUP.congratulations"};
                       page.text = {"WELCOME_HOME.all_done"};
                   }});
    addPlainPopup({.key = "welcome_home_info_dialog", .activities = versions, .fill = [&quest](PlainPage& page) {
                       page.text = {"WELCOME_HOME.rules", {quest.record().getWHMaxPoints()}};
                   }});
}

// Each handler either calls next or hands it to what it opens. A path that did neither would leave
// the lobby's entry sequence waiting.
void addQuestLobbyEntries(const WelcomeHome& quest) {
    activities::addEnterHandler("welcome_home_guide", [&quest](const Value&, Once<> next) {
        if (!quest.isFirstRegressionLogin()) return next();
        // The slot is chosen when the guide opens and travels in the popup's data, where the play
        // button reads it.
        activities::openPopup("welcome_home_guide", false, Value::map({{"tid", slotOfGuide(quest)}}), std::move(next));
    });
    activities::addEnterHandler("welcome_home", [&quest](const Value&, Once<> next) {
        // The second version's quest opens for the day's gift, which he may have taken since.
        if (quest.record().isWHPrizeEnd() || (quest.record().isWHV2() && !quest.record().isWHDailyPrizeCanShow()))
            return next();
        activityPopups().showActivityDialog(quest.activityName(), 0, std::move(next));
    });
    // There is no check here, unlike in the other two: the prize comes with the entry itself and
    // is passed on as it is.
    activities::addEnterHandler("welcome_home_purchase", [](const Value& prize, Once<> next) {
        activities::openPopup("welcome_home_purchase", false, Value::map({{"prize", prize}}), std::move(next));
    });
}

// May run again for a slot that has the icon already. An activity that is not downloaded loses its
// icon, and an icon that is there is kept, so no second one is added.
void addWHNodeToThemeFooterList(const WelcomeHome& quest) {
    if (!activityCenter().hadDownloaded(quest.activityName())) return sidebar().removeFromBList("welcome_home");
    if (sidebar().getThemeBNodeByName("welcome_home")) return;
    sidebar().addToBList("welcome_home", std::make_unique<PlainSidebarIcon>(PlainIconSettings{
                                             .id = "welcome_home",
                                             .picture = kHomePicture,
                                             .count = [&quest] { return quest.getWHRedCount(); },
                                             .timeLeft = [&quest] { return quest.record().getWHLeftTime(); },
                                             .onTap = [&quest] { openQuest(quest); },
                                             .greet =
                                                 [&quest] {
                                                     // During the first login the guide leads him, so the
                                                     // icon stays quiet until that is over.
                                                     if (!quest.isFirstRegressionLogin()) showMissionTip(quest, false);
                                                 },
                                             .events = {QuestEvent::REFRESH_DATA, QuestEvent::REFRESH_NT_UPDATE_RED,
                                                        QuestEvent::REFRESH_PROMOTION_RED}}));
}

}

void loadWelcomeHomeScreens(WelcomeHome& quest) {
    addQuestPopups(quest);
    addQuestLobbyEntries(quest);
    listenToQuest(quest);
    sidebar().addProvider([&quest] { addWHNodeToThemeFooterList(quest); });
}

}
