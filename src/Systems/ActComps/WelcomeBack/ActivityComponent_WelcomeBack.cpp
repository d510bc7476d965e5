/*
 * Ties together what returning players are offered: the quest, the bundle, the upgrade, the
 * anniversary gift, the money bank and the news. setData and setStoreInfo split the server's data
 * among these parts, and at login setData also puts names on the list for the lobby. The handlers
 * from addLobbyEntries then decide, one after the other, whether to open a popup. Each must pass
 * its next on or call it, or the entries behind it would never come.
 */
#include "src/Systems/ActComps/WelcomeBack/ActivityComponent_WelcomeBack.h"

#include "src/Absent/UserGuideControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/ActivityViews.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/WelcomeBack/ComebackMark.h"
#include "src/Systems/ActComps/WelcomeBack/WelcomeHomeScreens.h"

namespace ravo {

namespace {

constexpr std::string_view kNewFunctionsShownAt = "welcome_back_new_functions_login";
// 100 days in seconds, the least time between two showings of the new functions.
constexpr int64_t kNewFunctionsPause = 100 * 86'400;
constexpr size_t kMostNewThemes = 3;
constexpr int kReturnTaskTheme = 122;

}

ActivityComponent& components::WelcomeBack() { return activity<ActivityComponent_WelcomeBack>(); }

void ActivityComponent_WelcomeBack::load() {
    HeaderFooterControl::getInstance().addHeaderPart(
        [](Node& header) { addComebackMark(header.item("root.btn_buy")); });
    quest.load();
    loadWelcomeHomeScreens(quest);
    bundle.load();
    upgrade.load();
    anniversary.load();
    addPopups();
    addLobbyEntries();
}

// The parts are replaced by fresh ones, but the time in kNewFunctionsShownAt stays on the device,
// so a new login does not shorten the pause.
void ActivityComponent_WelcomeBack::reset() {
    quest = {};
    bundle = {};
    upgrade = {};
    anniversary = {};
    _newFunctions = _moneyBank = {};
    _newThemeIds.clear();
}

// ---- Hooks ----

void ActivityComponent_WelcomeBack::setData(const Value& data, std::string_view from) {
    const bool isLogin = from == FROM::LOGIN;
    // The quest must have the new data first, because isFirstRegressionLoginV2 asks it just below.
    quest.setWHData(data, isLogin, from == FROM::KEEP_ALIVE);
    // The first login of a return is spared these offers. The upgrade is not in the list, as
    // showBundleAtLogin adds it with the same config.
    if (isLogin && !isFirstRegressionLoginV2())
        for (const char* key : {"welcome_back_bundle", "welcome_back_special_mp", "welcome_back_moneybank"})
            activities::addEnterHandleData(key, Value::map({{"is_front", true}, {"is_login", true}}));
    bundle.setWelcomeBackBundleData(data["welcome_bundle"], isLogin);
    upgrade.setData(data);
    setWHP4Data(data, isLogin);
    setNewThemeIds(data);
    anniversary.setBirthdayGiftData(data["anniversary_gift"], isLogin);
}

void ActivityComponent_WelcomeBack::setStoreInfo(const Value& store_info) {
    bundle.setWelcomeBackBundleStoreInfo(store_info["welcome_bundle"]);
    upgrade.setWelcomeBackUpgradeStoreInfo(store_info["welcome_upgrade"]);
    // The money bank's popup takes its coins from this block.
    keepBlock(store_info["piggy_bank"], _moneyBank);
    quest.setWHBuyData(store_info["welcome_home_new"]);
}

void ActivityComponent_WelcomeBack::showCollectStorePrize(const Value& prize) {
    quest.parkBoughtItem(prize);
    // A purchase without a prize to show starts its popups at once, before setData has heard of it.
    upgrade.setData(prize);
}

void ActivityComponent_WelcomeBack::actionOnEnterTheme(int) {
    quest.onEnterTheme();
    const UserGuideControl& guide = UserGuideControl::getInstance();
    // The task popup belongs only to a theme entered from "welcome_back_v2" while the guide is at
    // its first task. The scene is tested for null before it is read.
    if (!guide.isWBTaskFir() || !scene() || scene()->from != "welcome_back_v2") return;
    // The popup's fill reads tid, target and prize_task back from this map, so the names must
    // match there.
    const Value task = Value::map({{"is_new_user", true},
                                   {"tid", kReturnTaskTheme},
                                   {"prize_task", guide.getWBPrize()},
                                   {"target", guide.getWBTaskTarget()}});
    activities::openPopup("welcome_back_v2_task", false, task, {}, activities::Queue::Front);
}

void ActivityComponent_WelcomeBack::setWHP4Data(const Value& data, bool is_login) {
    // keepBlock has to stand first: it must run on every call, while the other conditions only
    // decide about the popup at login.
    if (!keepBlock(data["welcome_p4_status"], _newFunctions) || !is_login || !isWHP4Available()) return;
    // The time is written when the popup opens, not here, so a popup that was listed but never
    // opened stays due. At exactly 100 days it is not due yet, one second later it is.
    const bool isDue = serverSeconds() - libMM::getIntegerForKey(kNewFunctionsShownAt) > kNewFunctionsPause;
    if (isDue && !quest.isFirstRegressionLogin()) activities::addEnterHandleData("welcome_back_new_functions");
}

void ActivityComponent_WelcomeBack::setNewThemeIds(const Value& data) {
    // Data without theme_info leaves the earlier list alone; with it, the list is built anew.
    if (!data.has("theme_info") || !isWHP4Available()) return;
    _newThemeIds.clear();
    // Takes the first three themes whose attribute is 1, in the order they came, and passes over
    // the rest.
    for (const Value& theme : data["theme_info"].items())
        if (theme["attribute"] == 1 && _newThemeIds.size() < kMostNewThemes)
            _newThemeIds.push_back(static_cast<int>(theme["theme_id"].asInt()));
}

// ---- Who returns ----

int ActivityComponent_WelcomeBack::getComebackUserType() const {
    return static_cast<int>(User::getInstance().getLoginLoadType().asInt());
}

std::vector<std::string> ActivityComponent_WelcomeBack::getComebackAcList() const {
    return {"welcome_home",
            "welcome_home_v2",
            "week_back",
            "welcome_back_bundle",
            "welcome_back_upgrade",
            "welcome_back_special_mp",
            "welcome_back_new_functions",
            "welcome_back_moneybank"};
}

// Either the quest or the guide may know of the first login, so one yes is enough.
bool ActivityComponent_WelcomeBack::isFirstRegressionLoginV2() const {
    return quest.isFirstRegressionLogin() || UserGuideControl::getInstance().isFirstRegressionLogin();
}

// ---- Popups ----

void ActivityComponent_WelcomeBack::addPopups() {
    // Opening writes the time that setWHP4Data measures its pause from.
    addPlainPopup({.key = "welcome_back_new_functions_popup",
                   .fill =
                       [this](PlainPage& page) {
                           page.text = {"WELCOME_HOME.whats_new"};
                           for (const int theme : _newThemeIds)
                               if (LobbyThemeControl::getInstance().canPlayByID(theme))
                                   page.buttons = {plain::play(theme)};
                       },
                   .onOpen = [] { libMM::setIntegerForKey(kNewFunctionsShownAt, serverSeconds()); }});
    addPlainPopup({.key = "welcome_back_moneybank_popup", .fill = [this](PlainPage& page) {
                       page.text = {"WELCOME_HOME.money_bank"};
                       page.prize = Value::map({{"coins", _moneyBank["coins"]}});
                       // The button needs the popup it sits in, because openPiggy is called on
                       // that popup.
                       page.buttons = {plain::button("btn_open", {"COMMON_BUTTON.get_it_now"},
                                                     [](ActivityBaseDialog& popup) { popup.openPiggy(); })};
                   }});
    // Has no data of its own: the theme, target and prize come from the map built in
    // actionOnEnterTheme.
    addPlainPopup({.key = "welcome_back_v2_task",
                   .look = ActivityLook{"PLAIN_POPUP.title_welcome_back", "teal", "rays", "mission"},
                   .fill = [](PlainPage& page) {
                       page.text = {
                           "WELCOME.task_des",
                           {themeRow(static_cast<int>(page.data["tid"].asInt())).name, page.data["target"].asText()}};
                       page.prize = page.data["prize_task"];
                   }});
}

void ActivityComponent_WelcomeBack::addLobbyEntries() {
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    lobby.addEnterHandler(
        "welcome_back_bundle", [this](const Value& config, Once<> next) { showBundleAtLogin(config, std::move(next)); },
        EnterOrder::Offers);
    lobby.addEnterHandler(
        "welcome_back_upgrade",
        [this](const Value& config, Once<> next) { showUpgradeAtLogin(config, std::move(next)); }, EnterOrder::Offers);
    // Both offers follow the same rule. The name is captured as a pointer to a literal, which
    // outlives the loop.
    for (const char* name : {"welcome_back_special_mp", "welcome_back_moneybank"})
        lobby.addEnterHandler(
            name,
            [name](const Value&, Once<> next) {
                // The daily tag is asked for last, so an offer that cannot be played does not use
                // up its turn for the day.
                if (!activities::canPlay(name) || !takeDailyLoginTag(name)) return next();
                activityPopups().showActivityDialog(name, 0, std::move(next));
            },
            EnterOrder::Offers);
    // Needs no check of its own, as setWHP4Data lists the entry only when it is due.
    lobby.addEnterHandler(
        "welcome_back_new_functions",
        [](const Value&, Once<> next) {
            activityPopups().showActivityDialog("welcome_back_new_functions", 0, std::move(next));
        },
        EnterOrder::Hints);
}

/// Each offer comes once a day; a prize that waits comes at every login. Who has had all drops is left alone.
void ActivityComponent_WelcomeBack::showBundleAtLogin(const Value& config, Once<> next) {
    // Listed before the bundle is looked at, so the upgrade gets its turn whether or not the
    // bundle's dialog opens.
    activities::addEnterHandleData("welcome_back_upgrade", config);
    // A prize not yet collected is tested before the tag, so it shows again at a second login of
    // the day; without one, only the login that gets the tag shows the bundle.
    if (bundle.canShowWelcomeBackBundleDialog() &&
        (bundle.isWelcomeBackBundleUncollected() || takeDailyLoginTag("welcome_back_bundle")))
        return bundle.showWelcomeBackBundleDialog(config, {}, std::move(next));
    next();
}

void ActivityComponent_WelcomeBack::showUpgradeAtLogin(const Value& config, Once<> next) {
    const std::optional<WelcomeBackUpgrade::State> state = upgrade.getWelcomeUpgradeHeaderState();
    // An empty state is simply unequal to CoinsDue, and the check below then goes straight on to
    // next.
    const bool areCoinsDue = state == WelcomeBackUpgrade::State::CoinsDue;
    // An open task brings no popup. The argument is false only when coins are due, which sets a
    // waiting prize apart from a mere offer.
    if (!state || state == WelcomeBackUpgrade::State::TaskOpen ||
        !upgrade.canShowWelcomeBackUpgradeDialog(!areCoinsDue))
        return next();
    upgrade.showWelcomeBackUpgradeDialog(config, {}, std::move(next));
}

}
