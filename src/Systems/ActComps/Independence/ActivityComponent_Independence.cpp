/*
 * Hands the blocks of a server reply to the offers they belong to. Three tables, for general data,
 * purchases and the store's list, pair a block's path with a step; run() walks a table in order
 * and calls the steps whose block is there. Steps store the block in their offer, and some also
 * queue a popup for entering the lobby, mostly at login. Purchases have a second path: the prize
 * display sets flags, and the code after the reward opens the matching popups.
 */
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"

#include "engine/base/Guard.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/ActivityComponents.h"

#include <span>

namespace ravo {

ActivityComponent& components::Independence() { return activity<ActivityComponent_Independence>(); }

namespace catalogueSteps {
namespace {

using Offers = ActivityComponent_Independence;

/// What a step is handed.
struct In {
    // References into the reply being handled, valid only while the step runs; a step that needs
    // data later must have it stored.
    Offers& offers;
    const Value& block;
    const Value& reply;
    std::string_view from;

    bool isLogin() const { return from == FROM::LOGIN; }
};

struct Step {
    std::string_view path;  ///< of its block, "a" or "a.b". Without the block the step is left out; empty: it never is
    void (*take)(const In& in);
};

void ferrisWheel(const In& in) {
    in.offers.ferris.setZorlexFerrisData(in.block, in.from == FROM::KEEP_ALIVE);
    // The waiting result is looked for after the new block is stored, and only at login, so that
    // later replies do not queue it again.
    if (in.isLogin() && in.offers.ferris.isResultWaiting()) in.offers.ferris.setZorlexFerrisUnhandleData();
}

void prizeMatrix(const In& in) {
    // Shared by the data and purchase tables. The check for login keeps a purchase from queueing
    // the popup.
    in.offers.matrix.setZorlexMatrixData(in.block);
    if (in.isLogin() && in.offers.matrix.isResultWaiting()) activities::addEnterHandleData("zorlex_matrix");
}

void texasStatus(const In& in) {
    in.offers.texasParty.setTexasPartyData(in.block);
    // Unlike its neighbours this one does not ask for a login: any reply whose block holds
    // `disconnection` queues the popup, with the block as its data.
    if (in.block.has("disconnection")) activities::addEnterHandleData("texas_party", in.block);
}

void risingOfferAtLogin(const In& in) {
    if (!in.isLogin()) return;
    // Because its path in the table is empty, this step runs without looking for the block first.
    // At login the store is therefore handed `rising_offer_info` even when the reply has none.
    StoreControl::getInstance().setRisingOfferInfoData(in.reply["rising_offer_info"], true);
    if (in.offers.isRisingOfferUncollected()) activities::addEnterHandleData("rising_offer");
}

void queueBundle(std::string_view from) {
    // The source travels with the entry, so the handler can tell a login from a new day.
    activities::addEnterHandleData("special_grade_bundle", Value::map({{"from", from}}));
}

/// The schedule is not stored yet: the lobby's handler asks whether the activity runs.
void levelBundles(const In& in) {
    in.offers.gradeBundle.setSpecialGradeBundleData(in.block, in.from);
    if (in.isLogin() && in.offers.gradeBundle.getSpecialGradeBundleData()) queueBundle(in.from);
}

void bundleOnNewDay(const In& in) {
    // Comes after levelBundles in the table, so bundles in the same reply are already stored when
    // their availability is asked.
    if (in.from == FROM::KEEP_ALIVE && in.offers.gradeBundle.isSpecialGradeBundleAvailabel()) queueBundle(in.from);
}

void twoFreeRecord(const In& in) {
    // A login must name this offer for the block to be taken. Later replies are refused only if
    // they name another one, so an update that names none still gets through.
    if (in.isLogin() ? !BuyOneGetTwo::namesThisOffer(in.block) : BuyOneGetTwo::namesAnotherOffer(in.block)) return;
    in.offers.buyOneGetTwo.setBuyOneGetTwoFreeData(in.block);
    if (in.isLogin()) activities::addEnterHandleData("buy_one_get_two_free");
}

void goldCardGameRecord(const In& in) {
    // The record has to be stored before the bonus is set up from it at login.
    in.offers.goldCard.setGoldCardBonusGameData(in.block);
    if (in.isLogin()) in.offers.goldCard.setGoldCardBonus();
}

void ferrisItem(const In& in) { in.offers.ferris.setZorlexFerrisStoreData(in.block); }
void charmsBlast(const In& in) { in.offers.promotions.setLuckyCharmsBlastData(in.block); }
// The block only decides whether the step runs; the offer is handed the whole reply.
void freePrizePromotion(const In& in) { in.offers.promotions.setIndependenceDayPromotionInfoData(in.reply); }
void twoFreeItem(const In& in) { in.offers.buyOneGetTwo.setBuyOneGetTwoFreeStoreInfo(in.block); }
void pickOneRecord(const In& in) { in.offers.pickOne.setPickOneSalessShowInfo(in.block); }

// clang-format off
constexpr Step kOnData[] = {
    {"zorlex_ferris", ferrisWheel},
    {"store_info.zorlex_ferris_spin", ferrisItem},
    {"zorlex_matrix24003", prizeMatrix},
    {"zorlex_cash_ratio", [](const In& in) { in.offers.promotions.setZorlexCashRatio(in.reply); }},
    {"special_lv_coef_ratio", [](const In& in) { in.offers.promotions.setSpecialLvCoefRatio(in.reply); }},
    {"invite_friends", [](const In& in) { in.offers.invitations.setMultiShareInviteData(in.block); }},
    {"stamp_upgrade_show", [](const In& in) { in.offers.promotions.setStampShowData(in.block); }},
    {"activity24013", charmsBlast},
    {"activity20009", [](const In& in) { in.offers.promotions.setSlotBlastData(in.reply); }},
    {"independence_day_promotion_info", freePrizePromotion},
    {"texas_party_status", texasStatus},
    {"choose_one_deal", [](const In& in) { in.offers.chooseOne.setChooseOneDealData(in.block); }},
    {"theme_pk_status", [](const In& in) { in.offers.themeDuel.setStatus(in.block); }},
    {"", risingOfferAtLogin},
    {"level_up_bundle", levelBundles},
    {"daily_config", bundleOnNewDay},
    {"labor_day", twoFreeRecord},
    {"store_info.labor_day", twoFreeItem},
    {"pinball_madness", [](const In& in) { in.offers.pinball.setPinballMadnessData(in.block); }},
    {"store_info.pinball_madness", [](const In& in) { in.offers.pinball.setPinballMadnessPurchaseData(in.block); }},
    {"high_limit_flag", [](const In& in) { in.offers.promotions.setHighLimitData(in.block); }},
    {"gold_card_bonus_game", goldCardGameRecord},
    {"pick_one_sales", pickOneRecord},
    {"store_info.pick_one_sales", [](const In& in) { in.offers.pickOne.setPickOneSalesData(in.block); }},
};

// A purchase reply uses fewer steps. The wheel gets its own entry with the flag that ferrisWheel
// passes for a keep-alive, and the gold card's empty path gives it the whole reply on every
// purchase.
constexpr Step kOnPurchase[] = {
    {"zorlex_ferris", [](const In& in) { in.offers.ferris.setZorlexFerrisData(in.block, true); }},
    {"store_info.zorlex_ferris_spin", ferrisItem},
    {"zorlex_matrix24003", prizeMatrix},
    {"activity24013", charmsBlast},
    {"independence_day_promotion_info", freePrizePromotion},
    {"rising_offer_info", [](const In& in) { StoreControl::getInstance().setRisingOfferInfoData(in.block, true); }},
    {"labor_day", twoFreeRecord},
    {"", [](const In& in) { in.offers.goldCard.onCollectStore(in.reply); }},
    {"pick_one_sales", pickOneRecord},
};

// These paths have no "store_info." in front, because setStoreInfo() hands over the store's block
// itself as the reply.
constexpr Step kOnStoreList[] = {
    {"zorlex_matrix_pay_normal", [](const In& in) { in.offers.matrix.setZorlexMatrixStoreData(in.block, true); }},
    {"zorlex_matrix_pay_large", [](const In& in) { in.offers.matrix.setZorlexMatrixStoreData(in.block); }},
    {"level_up_bundle_benefit", [](const In& in) { in.offers.gradeBundle.setSpecialGradeBundleData(in.block, in.from); }},
    {"labor_day", twoFreeItem},
    {"build_your_offer_status", [](const In& in) { in.offers.selectPack.isCollectSelectPack(); }},
};
// clang-format on

const Value& blockAt(const Value& reply, std::string_view path) {
    // An empty path gives the reply itself, so such a step depends on no block of its own.
    if (path.empty()) return reply;
    const size_t dot = path.find('.');
    // Splits at the first dot only: "store_info.labor_day" reads `labor_day` inside `store_info`.
    // A third part would be taken as belonging to the second key.
    return dot == path.npos ? reply[path] : reply[path.substr(0, dot)][path.substr(dot + 1)];
}

void run(std::span<const Step> steps, Offers& offers, const Value& reply, std::string_view from) {
    // Table order is the order of execution, and some steps rely on what earlier ones have stored.
    // Each step runs in a guard of its own, not the table as a whole.
    for (const Step& step : steps)
        if (const Value& block = blockAt(reply, step.path))
            guard("offer record", [&] { step.take({offers, block, reply, from}); });
}

}
}

void ActivityComponent_Independence::load() {
    promotions.load();
    goldCard.load();
    ferris.load();
    matrix.load();
    texasParty.load();
    pinball.load();
    gradeBundle.load();
    buyOneGetTwo.load();
    risingOffer.load();
    selectPack.load();
    chooseOne.load();
    pickOne.load();
    themeDuel.load();
    invitations.load();
}

void ActivityComponent_Independence::reset() {
    promotions.reset();
    goldCard.reset();
    ferris.reset();
    matrix.reset();
    texasParty.reset();
    pinball.reset();
    gradeBundle.reset();
    buyOneGetTwo.reset();
    selectPack.reset();
    chooseOne.reset();
    pickOne.reset();
    invitations.reset();
    // Both flags outlive the call that sets them, so they are cleared here to keep an earlier
    // purchase from opening a popup after the reset.
    _boughtTexasDraw = false;
    _boughtPinballGame = false;
}

void ActivityComponent_Independence::setData(const Value& data, std::string_view from) {
    catalogueSteps::run(catalogueSteps::kOnData, *this, data, from);
}

void ActivityComponent_Independence::setStoreInfo(const Value& store_info) {
    catalogueSteps::run(catalogueSteps::kOnStoreList, *this, store_info, "store_info");
}

void ActivityComponent_Independence::onBatchSpin(const Value& data) {
    // The bundles lie one level deeper here, under the same key twice. Calling the setter directly
    // skips the tables, and with them the queueing of popups.
    if (const Value& bundles = data["level_up_bundle"]["level_up_bundle"])
        gradeBundle.setSpecialGradeBundleData(bundles, FROM::BATCH_SPIN);
}

// ---- A purchase ----

void ActivityComponent_Independence::onCollectStore(const Value& data) {
    catalogueSteps::run(catalogueSteps::kOnPurchase, *this, data, FROM::COLLECT_STORE);
}

void ActivityComponent_Independence::showCollectStorePrize(const Value& prize) {
    // Only stores the bought game and notes it in a flag. Its popup waits for
    // afterCollectCommonReward(), so that it comes after the reward's display.
    if (const Value& status = prize["texas_party_status"]) {
        _boughtTexasDraw = true;
        texasParty.setTexasPartyReData(status);
    }
    if (const Value& game = prize["pinball_madness"]) {
        pinball.setPinballMadnessCollectStoreData(game);
        _boughtPinballGame = true;
    }
    goldCard.showCollectStorePrize(prize);
}

void ActivityComponent_Independence::afterCollectCommonReward() {
    // While the party's node exists, the flag stays set, and a later reward can still open the
    // popup once the node is gone.
    if (_boughtTexasDraw && !texasParty.getTexasPartyNode()) {
        _boughtTexasDraw = false;
        activities::openPopup("texas_party_popup", true, Value::map({{"is_hide", true}}));
    }
    // The flag is cleared before the game is shown, so one purchase opens it once, even if showing
    // it leads back here.
    if (std::exchange(_boughtPinballGame, false)) pinball.showGame();
    goldCard.afterCollectCommonReward();
}

}
