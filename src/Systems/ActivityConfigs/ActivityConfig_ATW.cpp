/*
 * Builds the lobby card rules for one family of activities, as a table from activity name to the
 * fields in which that card departs from the defaults. Larger cards have a builder function above
 * the table, and small ones are written inline. The table mostly holds callbacks, so levels,
 * ratios, prizes and progress are read when a callback runs and not when the table is built. What
 * a callback needs from its builder is therefore captured by value, and component state is fetched
 * anew inside it.
 */
#include "engine/storage/Files.h"
#include "src/Absent/LevelUpPartyController.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"
#include "src/Systems/ActComps/ATW/ActivityComponent_ATW.h"
#include "src/Systems/ActComps/BlastDeluxe/ActivityComponent_BlastDeluxe.h"
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"
#include "src/Systems/ActComps/MB/ActivityComponent_MB.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/UI/Language/LanguageController.h"

namespace ravo {

namespace cards::atw {
namespace {

using ActivityUtils::getSpinePathL;
using ActivityUtils::getSpinePathV;

// Handed over as a function in several rules, so a player who reaches the level is judged by the
// level of that moment.
bool isUnlocked() { return hasLevel(LobbyControl::getInstance().getAtwLevel()); }
bool isAvailable() { return AroundTheWorldController::getInstance().isAvailable(); }

// ---- The season's own ----

ActivityRules finalSet() {
    // A callback rather than a number, since the ratio may not be known yet when the table is
    // built.
    const Number ratio = [] { return activity<ActivityComponent_ATW>().getAtwFinalSetRatio(); };
    const LobbyCardFont font{.path = "activities/atw_final_set/fonts/fnt_02.fnt", .pos = Vec2{}, .scale = 0.7f};
    // One test drives three parts: unlocked gives the "bg" skeleton with prizes and label, locked
    // gives "bg2" with neither.
    return {.spineConfigFunc = skeleton([] { return getSpinePathV("atw_final_set", isUnlocked() ? "bg" : "bg2"); }),
            .showSpriteFunc = sprite("activities/atw_final_set/texture/prizes.png", {.pos = Vec2{10, -90}}, isUnlocked),
            .showLabel = bonusLabel(ratio, Bonus::FactorCut, {.font = font, .shown = isUnlocked})};
}

// Both the label's font and the sprite list ask this, so their positions must be changed together.
bool isCarnivalOnAll() { return stall(23010) == "all"; }

// Built per call, because the height depends on the stall: 20 when the sale covers "all",
// otherwise 0.
LobbyCardFont carnivalFont() {
    return {.path = "activities/atw_carnival/fonts/ad_fnt01.fnt",
            .pos = Vec2{0, isCarnivalOnAll() ? 20.f : 0},
            .width = 220};
}

// With the sale on "all" the list has four pictures: lobby_lbl02 drops out and lobby_lbl03 moves
// up from -90 to -70. Otherwise it has five.
std::vector<LobbyCardSprite> carnivalSprites() {
    std::vector<LobbyCardSprite> sprites;
    // Captures the list by reference, which is fine only because the helper is used within this
    // function.
    const auto add = [&sprites](const char* name, Vec2 pos, float scale = 1) {
        sprites.push_back(
            {.path = ActivityUtils::getImage(true, "atw_carnival/lobby", name), .pos = pos, .scale = scale});
    };
    add("lobby_lbl01", {0, 183});
    if (!isCarnivalOnAll()) add("lobby_lbl02", {0, 70}, 0.9f);
    add("lobby_lbl03", {0, isCarnivalOnAll() ? -70.f : -90.f});
    add("ad_lbl01", {0, 123}, 0.8f);
    add("top", {2, 234});
    return sprites;
}

// ---- Blasts and boosters ----

void showStoreBlastPrizes(LobbyCard& card) {
    // Incremented before use, so the first prize goes to the slot "reward1", the second to
    // "reward2". The skeleton's slot names have to follow that count.
    int place = 0;
    for (const Value& prize : activity<ActivityComponent_BlastDeluxe>().getStoreBlastData()["reward_table"].items())
        addPrizeToSlot(card, "reward" + std::to_string(++place), prize, 0.45f);
}

// Only the first reward decides. The depot is tested before the bag, so a reward with both keys
// plays "animation3"; one with neither plays the plain "animation".
const char* purchaseBlastAnimation() {
    const Value& first = activity<ActivityComponent_BlastDeluxe>().getPurchaseBlastRewardData()[0];
    if (first.has("wild_depot")) return "animation3";
    return first.has("wild_bag") ? "animation2" : "animation";
}

ActivityRules coinBoostOffer() {
    // Without a common ratio the label gets 0, so the optional is never read empty.
    const Number ratio = [] { return activity<ActivityComponent_CBO>().getCboCommonMaxRatio().value_or(0); };
    return {.enable_func = [] { return activity<ActivityComponent_CBO>().canShowCBOCommon(); },
            .new_node = layoutNode("activities/atw_coin_boost_offer/ui/cbo_lobby_node",
                                   {{"label_ratio", bonus(ratio, Bonus::Mul), 0.1f}})};
}

// ---- The level-up party's skins ----

std::string partySkin() { return pathWord(LevelUpPartyController::getInstance().getChallengePrizeType()); }

// A skin outside the three listed, such as "base", falls back to "animation1".
std::string levelRushAnimation() {
    return pick(partySkin(), {{"atw", "animation3"}, {"byd", "animation4"}, {"stamp", "animation2"}}, "animation1");
}

std::vector<LobbyCardSprite> partyPrize() {
    const std::string skin = partySkin();
    // Without a prize type there is no frame to name, so the card gets no prize sprite.
    if (skin.empty()) return {};
    std::string package = "atw_level_up_challenge";
    const std::string translated = package + LanguageController::getInstance().getActivityLanguageResSuffix();
    // Both checks must pass: the translated package needs no download, and its sheet is on disk.
    // If either fails, the base package keeps its place, so the path does not point to a sheet
    // that is absent.
    const bool isInstalled = !downloads().needDownload({DOWNLOAD_TYPE::SYSTEM, translated}) &&
                             app().files().exists("activities/" + translated + "/textures/lobby.plist");
    // The "byd" skin stays with the base package even where a translated one is installed.
    if (skin != "byd" && isInstalled) package = translated;

    // Heights differ by skin; one that is not listed here, "atw" among them, gets -50 below.
    static const std::map<std::string, float> kHeights = {{"base", -37}, {"byd", -51}, {"stamp", -43}};
    const std::string sheet = "activities/" + package + "/textures/lobby";
    return {{.path = "#" + sheet + "/" + skin + ".png",
             .pos = Vec2{5, kHeights.contains(skin) ? kHeights.at(skin) : -50},
             .scale = 0.95f,
             .packPath = sheet + ".plist",
             .standInPicture = pick(skin, {{"atw", "bag"}, {"byd", "chest"}, {"stamp", "cards"}}, "coins")}};
}

// ---- The money bank ----

ActivityRules bankChallenge() {
    // Bar, count and finished picture share nearly the same spot, -77 for the bar and -76 for the
    // other two, so move them together.
    const BarLook look{.bar = {.pos = Vec2{0, -77},
                               .zOrder = 10,
                               .progress_bg = "activities/mb_challenge_atw/nopack/mbc_lobbly_img04.png",
                               .progress_front = "activities/mb_challenge_atw/nopack/mbc_lobbly_img03.png"},
                       .font = {.path = "activities/mb_challenge_atw/fonts/mbc_lobbly_fnt01.fnt", .pos = Vec2{0, -76}},
                       .doneImage = {.path = "activities/mb_challenge_atw{language}/nopack/mbc_common02.png",
                                     .pos = Vec2{0, -76},
                                     .scale = 0.8f}};
    // Count and total are passed as two functions, which lets the progress be read again after the
    // card is built.
    return {.showProgress = progress([] { return activity<ActivityComponent_MB>().getMbChallengeCount(); },
                                     [] { return activity<ActivityComponent_MB>().getMbProgressTotalCount(); }, look),
            .touchFunc = moneyBank("mb_challenge_atw", "mb_challenge_atw")};
}

// The box is in the list in every case, and the bag is added after it only while bags are left and
// the level is reached.
std::vector<LobbyCardSpine> bagBlastSkeletons() {
    const Value& status = activity<ActivityComponent_ACommon>().getBankDiscountStatus();
    // Both counts must be present before they are compared; a status without one of them counts as
    // no bags left. With 3 of 5 collected the bag shows, with 5 of 5 it does not.
    const bool hasBagsLeft = status.has("max_count") && status.has("collect_count") &&
                             status["max_count"].asNumber() > status["collect_count"].asNumber();
    std::vector<LobbyCardSpine> skeletons{{.path = getSpinePathL("atw_bag_blast", "lobby_box")}};
    if (hasBagsLeft && isUnlocked()) skeletons.push_back({.path = getSpinePathL("atw_bag_blast", "lobby_bag")});
    return skeletons;
}

ActivityRules bagBlast() {
    // Read from the bank's purchase data on each call, so the label can follow a changed offer.
    const Number percent = [] { return StoreControl::getInstance().getPiggyPurchaseData()["percent"].asNumber(); };
    const LobbyCardFont font{"activities/atw_bag_blast/fonts/ad_fnt01.fnt", Vec2{0, 180}, 0.6f, 250};
    return {.spineConfigFunc = bagBlastSkeletons,
            .showLabel = bonusLabel(percent, Bonus::Mul, {.font = font, .breath = {{0.08f}}}),
            .touchFunc = moneyBank("atw_bag_blast", "atw_bag_blast")};
}

// ---- Lucky offers ----

std::vector<LobbyCardSpine> luckyWinnerSkeletons() {
    const std::string animation =
        pick(activityCenter().getActivityDataById(23013, "data")["prize_type"].text(),
             {{"base", "animation4"}, {"stamp", "animation1"}, {"byd", "animation2"}, {"atw", "animation3"}});
    // A prize type that yields no animation name gives an empty list, not a skeleton with a blank
    // name.
    if (animation.empty()) return {};
    return {{.path = getSpinePathL("lucky_winnerIV", "bg_display"), .animationName = animation}};
}

std::vector<LobbyCardSprite> charmPrize() {
    const auto picture = [](const char* file, const char* icon) -> std::vector<LobbyCardSprite> {
        return {
            {.path = ActivityUtils::getImage(true, "atw_lucky_double_charms_and_wilds", file), .standInPicture = icon}};
    };
    const Value reward = activityCenter().getActivityDataById(23027, "reward");
    if (reward.has("bonus_stamp_puzzles")) return picture("1", "cards");
    return reward.has("wild_depot_puzzles") ? picture("2", "chest") : picture("3", "bag");
}

ActivityRules doubleCharms() {
    const std::string name = "atw_lucky_double_charms_and_wilds";
    // The button's file name carries a language letter: where byLanguage gives "e" it is
    // 23027_lobby_e_btn01. The skeleton below uses other codes, "en", "de" and "jp", so a new
    // language needs an entry in both.
    const Text button = [name] {
        return ActivityUtils::getImage(true, name + "/images", "23027_lobby_" + byLanguage("e", "g", "j") + "_btn01");
    };
    return {.spineConfigFunc = skeleton([name] { return getSpinePathL(name, byLanguage("en", "de", "jp")); }),
            .spineSpecialFunc = spritesInSlot("reward1", charmPrize),
            .showSpriteFunc = sprite(button, {.pos = Vec2{0, -165}, .isButton = true})};
}

}
}

// The keys must match the activity names exactly. A row sets only the fields that differ, and the
// fields it leaves out keep the defaults of ActivityRules.
ActivityRuleTable rulesOfATW() {
    using namespace cards;
    const Coupon storeCoupon = couponByStall(23001, 30, 86);
    const Coupon bankCoupon{"piggy", 69};
    const LobbyCardFont boosterFont{"activities/atw_cbo/fonts/cbo_lobbly_fnt01.fnt", Vec2{0, -20}, 0.9f};
    return {
        {"atw_final_set", atw::finalSet()},
        {"atw_spinup_special",
         {.enable_func = [] { return !activity<ActivityComponent_ATW>().getAtwSpinupSpecialData().empty(); }}},
        {"atw_carnival",
         {.showSpriteFunc = atw::carnivalSprites,
          .showLabel = bonusLabel(saleFactor, Bonus::Times, {.fontFunc = atw::carnivalFont})}},
        {"moneybank_carnival", {.touchFunc = moneyBank(23012, "lobby_h")}},
        {"atw_final_rush", {.enable_func = atw::isAvailable}},
        {"atw_boost_day", {.enable_func = atw::isAvailable}},
        {"wild_bag_upgrade", {.enable_func = [] { return AroundTheWorldController::getInstance().canPlay(); }}},

        {"store_blast3", {.spineSpecialFunc = atw::showStoreBlastPrizes}},
        {"lucky_winnerIV", {.spineConfigFunc = atw::luckyWinnerSkeletons}},
        {"atw_coupon", couponCard({.coupons = {storeCoupon}, .otherwise = store({.from_supply = 23001})})},
        {"atw_publicity", {.touchFunc = store({.from = "atw_publicity_lobby", .enterAs = "atw_publicity"})}},
        {"atw_cbo", {.showLabel = bonusLabel(cboDeluxePercent, Bonus::MulOrZero, {.font = boosterFont})}},
        {"atw_deal", {.enable_func = hasNoOfferPromotion}},
        {"atw_coin_boost_offer", atw::coinBoostOffer()},
        {"atw_lup_journey",
         {.spineConfigFunc =
              skeleton("activities/atw_lup_journey_new/spines_l/bg_display/spine", atw::levelRushAnimation),
          .showSpriteFunc = finalDay("atw_lup_journey", "activities/atw_lup_journey_new/levelrush_popup_img01.png",
                                     Vec2{-103, 197})}},
        {"atw_level_up_challenge", {.showSpriteFunc = atw::partyPrize}},
        {"atw_money_bank_coupon",
         couponCard({.coupons = {bankCoupon}, .otherwise = popupOf("atw_money_bank_coupon"), .from = "lobbydisplay"})},
        {"mb_challenge_atw", atw::bankChallenge()},
        {"atw_lucky_double_charms_and_wilds", atw::doubleCharms()},
        {"atw_bag_blast", atw::bagBlast()},
        {"purchase_blast2",
         {.spineConfigFunc = skeleton("activities/purchase_blast2/spines_l/bg/spine", atw::purchaseBlastAnimation)}},
    };
}

}
