// The popups that a purchase owes, in their order.

#include "src/Entrance/FeatureLists.h"
#include "src/Hosts/ActivityCenter/PurchaseChain.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/BlastDeluxe/ActivityComponent_BlastDeluxe.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/GameMaster/ActivityComponent_GameMaster.h"
#include "src/Systems/ActComps/WelcomeBack/ActivityComponent_WelcomeBack.h"
#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

using Next = const SharedCallback&;

// Gate shared by the steps tied to an activity. When the activity can't be played now, next is
// called at once, so the chain goes on without a popup; otherwise next is handed to the popup. One
// of the two has to happen on every path, or the popups behind this one would never get their
// turn.
void showIfPlayable(std::string_view name, std::string_view key, const Value& data, Next next) {
    if (!activities::canPlay(name)) return next();
    popups().popupDialogDirectly(key, data, next);
}

ActivityComponent_BlastDeluxe& blasts() { return activity<ActivityComponent_BlastDeluxe>(); }

void one_plus_one_free(const Value&, Next next) {
    // The name found serves twice, as the activity to check and as the stem of the popup's key:
    // "one_plus_one_free_v2" opens "one_plus_one_free_v2_collect_popup". It is held as a
    // std::string because a string_view can't be joined with +.
    const std::string name(activities::firstPlayable({"c_21084", "one_plus_one_free_v2"}));
    showIfPlayable(name, name + "_collect_popup", Value::map({{"index", 1}}), next);
}

void pc_deal(const Value& record, Next next) { popups().popupDialogDirectly("cloud_deal_collect", record, next); }

void welcome_back_bundle(const Value&, Next next) {
    showIfPlayable("welcome_back_bundle", "welcome_back_bundle_collect_popup", Value::map(), next);
}

void welcome_back_upgrade(const Value&, Next next) {
    const WelcomeBackUpgrade& upgrade = activity<ActivityComponent_WelcomeBack>().upgrade;
    // Both conditions must hold: the activity is playable and the purchase counts as an upgrade.
    // If either fails, the step passes control on and shows nothing.
    if (!activities::canPlay("welcome_back_upgrade") || !upgrade.isWelcomeBackUpgradePurchase()) return next();
    upgrade.showWelcomeBackUpgradeDialog(Value::map({{"suffix", "prize"}}), {}, next);
}

void zorlex_ferris(const Value&, Next next) { popups().popupDialogDirectly("zorlex_ferris_popup", {}, next); }

void bonus2020(const Value&, Next next) {
    activity<ActivityComponent_Festival>().purchaseEndData(next, Value::map({{"show_close", true}}));
}

void storeBlast(const Value&, Next next) { blasts().showStoreBlastWheel({}, next); }
void storeBlastDeluxe(const Value&, Next next) { blasts().showStoreBlasDeluxetWheel({}, next); }
void purchaseBlastDeluxe(const Value&, Next next) { blasts().showPurchaseBlasDeluxetRes({}, next); }

void storeBlastDeluxeCommon(const Value&, Next next) {
    showIfPlayable("store_blast_deluxe_atw", "store_blast_deluxe_atw_game_dialog",
                   Value::map({{"from", "collect_store"}}), next);
}

void balloonChallengeRet(const Value&, Next next) {
    activity<ActivityComponent_Win>().showBalloonChallengeBuy(false, next);
}

// Shows nothing and passes control straight on, so its row in the table takes part in the chain
// without holding it up.
void newuser_booster(const Value&, Next next) { next(); }

void purchase_blast(const Value&, Next next) { blasts().showBigWinnerRes(next); }

// The record travels inside a map under "show_data", unlike in pc_deal, where the record itself is
// the popup's data.
void mark_down(const Value& record, Next next) {
    showIfPlayable("independence_sale", "independence_sale_collect", Value::map({{"show_data", record}}), next);
}

void zorlex_ferris_stamps(const Value&, Next next) {
    // The remainder by 251 is taken first, then its parity, so this isn't the parity of the id
    // itself. Id 253 leaves 2 and is in the group; id 1000 leaves 247 and is out; id 251 leaves 0
    // and is in, though odd. Changing either number would move players between the groups.
    const bool isInTestGroup = User::getInstance().user_id % 251 % 2 == 0;
    if (!isInTestGroup) return next();
    showIfPlayable("zorlex_ferris_stamps", "zorlex_ferris_stamps_popup", {}, next);
}

void birthday_challenge(const Value&, Next next) {
    showIfPlayable("birthday_challenge", "birthday_challenge_game_popup", {}, next);
}

// The value handed in is itself the key of the popup to open, so the popup gets no data of its
// own.
void fund(const Value& popup, Next next) { popups().popupDialogDirectly(popup.text(), {}, next); }

void spinup_advice(const Value&, Next next) { popups().popupDialogDirectly("spinup_advice", {}, next); }

void booster_goods(const Value& goods, Next next) { atwOpeners().showBagPrizeSinglePop(goods, next, true); }

/// Who has bought tokens for the seasonal challenge before he has a game there comes to the games.
void challenge_tokens(const Value&, Next next) {
    // An open tag that isn't empty means there is nothing to offer, and the chain goes on at once.
    if (!challengeHub().getOpenBTag().empty()) return next();
    challengeHub().zone().showBZoneDialog(Value::map({{"from", "purchase"}}), next);
}

void halloween_lottery(const Value&, Next next) {
    showIfPlayable("halloween_lottery_draw", "halloween_lottery_draw_popup", {}, next);
}

void game_master(const Value&, Next next) { activity<ActivityComponent_GameMaster>().showBoughtTime(next); }

// Each row has a step's name, its function and up to two further strings; birthday_challenge, fund
// and spinup_advice have none. Names and functions needn't agree: "activity20108" runs
// balloonChallengeRet, and purchaseBlastDeluxe serves two rows. zorlex_ferris and
// zorlex_ferris_stamps carry the same two strings, yet only the second checks the test group and
// the activity. Keep the position in mind when adding a row, since the order of the rows is the
// order of the steps.
constexpr PurchaseStep kHandleProcess[] = {
    {"one_plus_one_free", one_plus_one_free, "one_plus_one_deal"},
    {"pc_deal", pc_deal, "fbw_new_user_payment_prize"},
    {"welcome_back_bundle", welcome_back_bundle, "welcome_bundle"},
    {"welcome_back_upgrade", welcome_back_upgrade, "collect_welcome_upgrade"},
    {"zorlex_ferris", zorlex_ferris, "zorlex_ferris", "purchase_spin_times"},
    {"bonus_2020", bonus2020, "bonus_2020"},
    {"store_blast", storeBlast, "store_blast_new"},
    {"store_blast_deluxe", storeBlastDeluxe, "store_blast_deluxe"},
    {"store_blast_deluxe_common", storeBlastDeluxeCommon, "new_store_blast_deluxe"},
    {"purchase_blast_deluxe", purchaseBlastDeluxe, "purchase_blast_deluxe"},
    {"purchase_blast_deluxe_multi", purchaseBlastDeluxe, "purchase_blast_deluxe_multi"},
    {"activity20108", balloonChallengeRet, "activity20108", "add_balloon_limit_num"},
    {"newuser_booster", newuser_booster, "newuser_booster"},
    {"purchase_blast", purchase_blast, "purchase_blast"},
    {"mark_down", mark_down, "discount_coupon_result"},
    {"zorlex_ferris_stamps", zorlex_ferris_stamps, "zorlex_ferris", "purchase_spin_times"},
    {"birthday_challenge", birthday_challenge},
    {"fund", fund},
    {"spinup_advice", spinup_advice},
    {"booster_goods", booster_goods, "booster_goods"},
    {"challenge_tokens", challenge_tokens, "b_token"},
    {"halloween_lottery", halloween_lottery, "halloween_lottery"},
    {"game_master", game_master, "game_master_times"},  // last: it leads to the slot
};

}

// Only hands the table over; no popup opens here. The table has static storage, so it stays valid
// for as long as the chain may refer to it.
void loadPurchasePopups() { purchaseChain().setSteps(kHandleProcess); }

}
