/*
 * Keeps the data of the activities that hang on Around the World, fills their popups and shows the
 * boost day's tip when the bet changes. Server data arrives through setData, a spin, entering a
 * theme or a result of Around the World itself, and ends in _state. LinkedActivities is the way
 * back: through it Around the World reports its results and asks about offers. A bet change goes
 * from updateBet through BoostDayBets, which picks the tip, to showBetTip, which replaces the
 * bubble.
 */
#include "src/Systems/ActComps/ATW/ActivityComponent_ATW.h"

#include "engine/scene/Action.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Common/Fonts.h"
#include "src/Common/Rooms.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/MB/ActivityComponent_MB.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwActivities.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/libUI.h"

namespace ravo {

// Take atw 100, boost 500 and a normal room with roomMax 1000. From 50 to 200 gives -2, from 50 to
// 600 gives -3, and from 200 to 600 gives 3. Lowering the bet from 600 to 200 gives 2, and with a
// roomMax of 400 it would be 1.
std::optional<int> BoostDayBets::tipType(std::optional<double> last, double bet) const {
    if (bet < atw || last == bet) return 0;
    // Without a last bet nothing counts as raised, so a first bet at or above the boost gives no
    // tip.
    const bool raised = last && *last < bet;
    const int delayed = raised && *last < atw ? -1 : 1;
    if (bet < boost) return delayed * (isNormalRoom && roomMax < boost ? 1 : 2);
    if (!raised) return 0;
    if (delayed < 0 || *last < boost) return delayed * 3;
    // Both bets reach the boost, as from 600 to 700, so a bubble that announces it may finish its
    // time.
    return {};
}

ActivityComponent& components::ATW() { return activity<ActivityComponent_ATW>(); }

namespace {

// Lets Around the World reach these components through the AtwActivities interface. A result goes
// to two of them, since the same reply also feeds the MB component.
struct LinkedActivities : AtwActivities {
    void onAtwResult(const Value& reply) const override {
        activity<ActivityComponent_ATW>().onAtwResult(reply);
        activity<ActivityComponent_MB>().setMoneybankCarnivalData(reply);
    }
    bool isWildBagGameDue() const override {
        // Passing true makes a yes count as a pop, so asking twice in a row gives a no the second
        // time.
        return activity<ActivityComponent_ACommon>().isAtwWildBagGamePopEnabled(true);
    }
    double getAtwFinalSetRatio() const override { return activity<ActivityComponent_ATW>().getAtwFinalSetRatio(); }
    Value getBankDiscountStatus() const override {
        return activity<ActivityComponent_ACommon>().getBankDiscountStatus();
    }
};

}

void ActivityComponent_ATW::load() {
    app().single<LinkedActivities>().signIn();
    addRoute("update_atw_boost_day", [this](const Value& data) { setAtwBoostDayData(data["atw_boost_day"]); });
    addPlainPopup({.key = "atw_boost_day_theme_collect", .fill = plain::showPrize("prize_data")});
    addPlainPopup(
        {.key = "atw_boost_day_popup", .fill = [this](PlainPage& page) {
             const Value& day = getAtwBoostDayData();
             page.text = {"SLOT_ACTIVITY.boost_day_rules", {COIN_PARSER(day["activity_min_bet"].asNumber())}};
             page.progress = {day["progress"].asNumber(), day["target"].asNumber(), "PLAIN_POPUP.bar_spins"};
             page.prize = day["prize"];
             if (getAtwBoostDayFreeAvailable())
                 page.buttons = {
                     plain::collect(sendCollectAtwBoostDayFreeProgress).saying({"SLOT_ACTIVITY.boost_day_free"})};
         }});
    addPlainPopup({.key = "atw_final_set_popup", .fill = [this](PlainPage& page) {
                       const auto open = [] { atwOpeners().showAtwDialog(); };
                       const double ratio = getAtwFinalSetRatio();
                       // The headline is left out while no ratio is known, rather than promising 0
                       // percent more.
                       if (ratio > 0) page.headline = {"PLAIN_POPUP.x_percent_more", {ratio}};
                       page.text = {"SLOT_ACTIVITY.final_set"};
                       page.buttons = {plain::button("btn_go", {"COMMON_BUTTON.lets_go"}, open).closing()};
                   }});
    addPlainPopups({"wild_bag_upgrade_popup", "wild_bag_upgrade_levelup"}, {.fill = [this](PlainPage& page) {
                       const Value& item = getWildBagUpgradeBenefitData();
                       // Without a benefit to sell the page keeps its defaults, with no text and
                       // no offer from here.
                       if (!item) return;
                       page.text = {"SLOT_ACTIVITY.wild_bag_upgrade",
                                    {COIN_PARSER(item["wild_bag"][0].asNumber()),
                                     COIN_PARSER(getWildBagUpgradeData()["usual_points"].asNumber())}};
                       page.sell(item);
                   }});
}

// Shared by setData and onAtwResult, because both kinds of reply may carry these lists.
void ActivityComponent_ATW::setAtwLists(const Value& data) {
    keepBlocks(data, {{"rare_atw_list", _state.atwCarnivalData},
                      {"spin_up_rare_atw_list", _state.atwSpinupSpecialData},
                      {"rare_atw_detail_list", _state.atwFinalMoneyBankData}});
}

void ActivityComponent_ATW::setData(const Value& data, std::string_view from) {
    keepBlock(data["atw_more_coins_multi"], _state.atwFinalSetRatio);
    setAtwLists(data);
    activityCenter().setActivityDataById(23027, "reward", data["charm23027"]);
    setAtwBoostDayData(data["atw_boost_day"]);
    // keepBlock comes first in the condition, so the upgrade is stored whatever the source is;
    // only the event depends on a store collect.
    if (keepBlock(data["wild_bag_upgrade"], _state.wild_bag_upgrade) && from == FROM::COLLECT_STORE)
        activities::pushEvent(EVENTNAMES::WILD_BAG_UPGRADE::ON_COLLECT_STORE);
    keepBlock(data["store_info"]["wild_bag_upgrade_item"], _state.wild_bag_upgrade_item);
    if (from == FROM::COLLECT_STORE) atw().updateDataByBag(data["booster_goods"]);
}

void ActivityComponent_ATW::onAtwResult(const Value& reply) {
    // Has to be read before setAtwLists overwrites the list. The lobby is rebuilt only when the
    // list goes from empty to filled, not with each result.
    const bool wasEmpty = _state.atwSpinupSpecialData.empty();
    setAtwLists(reply);
    if (!wasEmpty || _state.atwSpinupSpecialData.empty()) return;
    LobbyThemeControl::getInstance().setLobbyViewRefreshTag("spin_up_rare_atw_list");
    LobbyThemeControl::getInstance().refreshLobbyThemeView();
}

bool ActivityComponent_ATW::isLabbyAndAtw(int activityId) {
    if (User::getInstance().getLevel() >= LobbyControl::getInstance().getAtwLevel()) return false;
    // Only the first ad of a column counts. front() is read without a test, so a column must hold
    // at least one.
    for (const AdColumn& column : activityLobby().getAdvertiseInfo())
        if (column.front().type == activityId) return true;
    return false;
}

// ---- The boost day ----

void ActivityComponent_ATW::onBatchSpin(const Value& data) {
    // The season's totals, when they were told since, hold the bag that the spin has won: it only shows.
    setAtwBoostDayData(data["atw_boost_day"], screenRefresh().toldSinceSpin("atw").has("atw_bag_list"));
}

void ActivityComponent_ATW::setAtwBoostDayData(const Value& record, bool isCounted) {
    takeFields(record, _state.boostDay,
               {"progress", "target", "free_progress_flag", "valid_min_bet", "activity_min_bet", "prize"});
    const Value& prize = record["collected_reward"];
    if (!prize) return;
    // The popup shows the whole prize, while this copy decides what is credited through the
    // popup's callback. When isCounted is set, the "atw" part is already in the season's totals,
    // and booking it again would count the bag twice.
    Value uncounted = prize;
    if (isCounted) uncounted.erase("atw");
    activities::openPopup("atw_boost_day_theme_collect", false, Value::map({{"prize_data", prize}}),
                          [booked = BookedPrize(uncounted)] { booked.credit(); });
}

bool ActivityComponent_ATW::isAtwBoostDayAvailable() const {
    return activities::canPlay("atw_boost_day") && activities::isInstalled("atw_boost_day") && atw().isAvailable();
}

std::optional<int> ActivityComponent_ATW::getAtwBoostDayThemeTipType(double bet) const {
    constexpr int kFirstSeasonWithTip = 14;
    const ThemeControl* slot = themeCtl();
    // Answers 0, not nothing, so a bubble that is still up gets removed when the conditions for a
    // tip are missing.
    if (atwModel().getCurrentSeason() < kFirstSeasonWithTip || !slot || !slot->bets().getMaxBet()) return 0;
    const BoostDayBets bets{.atw = atwModel().getAtwMinBetValue(),
                            .boost = _state.boostDay["valid_min_bet"].asNumber(),
                            .roomMax = *slot->bets().getMaxBet(),
                            .isNormalRoom = isNormalThemeId(slot->getThemeId())};
    // lastBet must still be the bet before this change. Were it already the new one, tipType would
    // see no difference and return 0.
    return bets.tipType(activityCenter().lastBet, bet);
}

void ActivityComponent_ATW::updateBet(double bet, double /*base_bet*/) {
    if (!isAtwBoostDayAvailable() || !atw().hasDownloaded()) return;
    const std::optional<int> type = getAtwBoostDayThemeTipType(bet);
    // Nothing and 0 differ here. Nothing is unequal to 0, so the flag is set, but the second test
    // then leaves the bubble alone. A 0 sets no flag yet calls showBetTip, which takes the bubble
    // away.
    if (type != 0) BuildYourDreamController::getInstance().setAtwThemeBetTipsFlag();
    if (type) showBetTip(*type);
}

/// In the bubble of Around the World's own tip.
void ActivityComponent_ATW::showBetTip(int type) {
    constexpr float kSecondsShown = 3;
    constexpr const char* kTexts[] = {"SLOT_ACTIVITY.boost_high_limit", "SLOT_ACTIVITY.boost_locked",
                                      "SLOT_ACTIVITY.boost_unlocked"};
    // Comes before the early returns, so type 0 removes the old bubble and ends there.
    libUI::removeNode(themeBetNode_23034.get());
    Node* tips = type != 0 && themeCtl() ? themeCtl()->bars().betTips() : nullptr;
    if (!tips) return;
    Node* bubble = libUI::createCreatorNode(*tips, atwRes().getUIPath("theme_bet_tip"));
    if (!bubble) return;
    themeBetNode_23034 = bubble;
    // The sign only stands for the delay: both 3 and -3 pick the third text. Type 0 must not get
    // this far, as its index would be -1.
    ctorUIComponent<LanguageLabel>(bubble->item("root.label_tip")).setStringConfig({kTexts[std::abs(type) - 1]});
    // A negative type starts hidden, appears after 3 seconds, when Around the World's own tip has
    // had its time, and goes after 6. A positive one shows at once and goes after 3.
    bubble->setVisible(type > 0);
    bubble->run(action::sequence(action::wait(type < 0 ? kSecondsShown : 0), action::show(),
                                 action::wait(kSecondsShown), action::removeSelf()));
}

}
