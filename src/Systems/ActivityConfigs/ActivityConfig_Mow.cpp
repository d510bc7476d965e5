/*
 * Builds the cards of the mow game, chiefly its coupon. Season 268 divides an older look from a
 * newer one, and skeletons, captions and font all ask hasNewCoupon so that they switch together.
 * The state of the starter coupon then picks the caption and, in the newer look, the button text.
 * The pick and token cards depend only on whether the game may be shown.
 */
#include "engine/storage/Files.h"
#include "src/Common/ChallengeTags.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace cards::mow {
namespace {

int season() { return challengeHub().getBSeasonByBTag(ACTIVITY_B::MOW); }
bool isOpen() { return challengeHub().canShowSpecialC(ACTIVITY_B::MOW); }
// The skeletons come from the current season's folder, but pictures and fonts from s259 or s268.
// Season 270 thus loads its skeletons from mow_s270 and its captions from s268.
bool hasNewCoupon() { return season() >= 268; }

std::vector<LobbyCardSpine> couponSkeletons() {
    const std::string folder = "mow_s" + std::to_string(season()) + "/mow_coupon";
    const LobbyCardSpine front{.path = ActivityUtils::getSpinePathL(folder, "bg_1"), .no_language = true};
    // The newer look has no separate back skeleton.
    if (hasNewCoupon()) return {front};
    std::string back = ActivityUtils::getSpinePathLanguage(folder, "bg_display");
    // The back is tried in the player's language first. Without a json file at that path the
    // general one is used.
    if (!app().files().exists(back + ".json")) back = ActivityUtils::getSpinePathL(folder, "bg_display");
    // The back is listed before the front, which has to lie over it.
    return {{.path = back}, front};
}

/// In the language that the season's package has on this device.
std::string couponImage(const std::string& seasonText, const std::string& name) {
    const LanguageController& languages = LanguageController::getInstance();
    // The package is named by season, such as mow_coupon_s268, and its language gives the suffix
    // of the folder, which goes between mow_coupon and /nopack.
    const std::string language = languages.getResAvailableLanguageKey("mow_coupon_" + seasonText);
    const std::string folder = "mow_" + seasonText + "/mow_coupon" + languages.getActivityLanguageResSuffix(language);
    return ActivityUtils::getImage(true, folder + "/nopack", name);
}

struct CouponPlaces {
    // The first two are the caption's x while the coupon waits and once it is used up; the third
    // is the height of the title.
    float waitingX, usedUpX, titleY;
};

CouponPlaces couponPlaces() {
    const std::string& language = LanguageController::getInstance().getLanguageKey();
    if (language == LANGUAGE::ENGLISH) return {13, 10, 172};
    if (language == LANGUAGE::CHINESE) return {10, -10, 158};
    if (language == LANGUAGE::GERMAN) return {12, -1.5f, 172};
    // Japanese and any language not named above end here.
    return {9, -7, 172};
}

LobbyCardSprite couponCaption() {
    // The older captions have fixed places; couponPlaces serves the newer ones.
    if (!hasNewCoupon()) {
        if (isStarterCouponLeft()) return {couponImage("s259", "coupon_lobby_lbl1"), Vec2{8, -60}};
        return {couponImage("s259", "coupon_lobby_lbl2"), Vec2{6, -10}};
    }
    if (isStarterCouponLeft()) return {couponImage("s268", "lobby_lbl_2"), Vec2{couponPlaces().waitingX, -70}};
    return {couponImage("s268", "lobby_lbl_3"), Vec2{couponPlaces().usedUpX, -25}};
}

void drawCouponTexts(Node& node) {
    LobbyCard* card = LobbyCard::of(node);
    if (!card) return;
    card->addSprite(node, couponCaption());
    // The older look ends with its caption, as it has no title sprite to light up.
    if (!hasNewCoupon()) return;
    libUI::addShaderLightToSprite(
        card->addSprite(node, {couponImage("s268", "lobby_lbl_1"), Vec2{0, couponPlaces().titleY}}));
}

LobbyCardFont couponFont() {
    // Font, offset, size and tilt belong together, so a new season's font needs its own set.
    if (hasNewCoupon())
        return {"activities/mow_s268/mow_coupon/fonts/coupon_lobby_1.fnt", Vec2{-10, 12}, 1, 210, -15.5f};
    return {"activities/mow_s259/mow_coupon/fonts/coupon_lobby_fnt01.fnt", Vec2{0, 22}, 0.88f, 220, -5};
}

ActivityRules coupon() {
    // The button changes to kGetCoins from season 268 on once the coupon is used. In the older
    // look it stays at kRedeem even then.
    return starterPack(
        {.label = LabelStyle{.breath = {{0.08f}}, .fontFunc = couponFont}},
        {.spineConfigFunc = couponSkeletons,
         .new_node = drawCouponTexts,
         .getStrFunc = choose([] { return hasNewCoupon() && !isStarterCouponLeft(); }, kGetCoins, kRedeem)});
}

}
}

ActivityRuleTable rulesOfMow() {
    using namespace cards;
    // Season 177 names its clip animation, and other seasons use animation1.
    const Text lastDayAnimation = choose([] { return mow::season() == 177; }, "animation", "animation1");
    return {
        {"mow_day_end", {.spineConfigFunc = skeleton("{package}/spines_v/bg/spine", lastDayAnimation)}},
        {"mow_coupon", mow::coupon()},
        {"mow_super_pick", {.enable_func = mow::isOpen}},
        {"mow_buy_token", {.enable_func = mow::isOpen}},
    };
}

}
