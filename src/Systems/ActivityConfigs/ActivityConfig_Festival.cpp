// Of the module Festival: the paid check-in, bundles, challenges and the lobby style.

#include "engine/scene/Action.h"
#include "src/Common/Prices.h"
#include "src/Common/tool.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/BlindBox/ActivityComponent_BlindBox.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/FiveThree/ActivityComponent_FiveThree.h"
#include "src/Systems/ActComps/HourPromotion/ActivityComponent_HourPromotion.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// ---- The paid check-in ----

const CheckIn& payToSignIn() { return activity<ActivityComponent_HourPromotion>().hourPromotion; }

LobbyCardFont payToSignInFont() {
    // The language in which the package's art is available counts here, which need not be the one
    // the player has chosen. German art puts the label at -84 instead of -104.
    const bool isGerman =
        LanguageController::getInstance().getResAvailableLanguageKey("pay_to_sign_in") == LANGUAGE::GERMAN;
    return {.pos = Vec2{0, isGerman ? -84.f : -104.f}};
}

// Buying switches three things together: before it the card plays animation2, shows the worth in
// dollars and offers get_now; afterwards it plays animation1, hides the label and offers redeem.
// Once today's reward is taken the card leaves the lobby.
ActivityRules payToSignInRules() {
    using namespace cards;
    const auto isBought = [] { return payToSignIn().isActive(); };
    // Passed as a function, so the label uses the store's data of the moment and not a number
    // fixed while the table was built.
    const auto worth = [] { return StoreControl::getInstance().getHourPromotionData()["reward_value"].asNumber(); };
    return {
        .enable_func = [] { return payToSignIn().isOffered(); },
        .end_time = [] { return payToSignIn().endTime(); },
        .no_show_lobby = [] { return payToSignIn().isTakenToday(); },
        .spineConfigFunc =
            skeleton("activities/pay_to_sign_in/spines/lobby/spine", choose(isBought, "animation1", "animation2")),
        .showLabel = bonusLabel(worth, Bonus::Dollars, {.shown = std::not_fn(isBought), .fontFunc = payToSignInFont}),
        .getStrFunc = choose(isBought, kRedeem, "COMMON_BUTTON.get_now")};
}

// ---- Bundles ----

std::string threeStageAnimation() {
    const Value& record = activity<ActivityComponent_Festival>().getThreeBuyThreeFreeData();
    // A record without r_level counts as level 3 and so gets animation1.
    const char* stamps = record["r_level"].asInt(3) == 3 ? "animation1" : "animation2";
    // Only a stamp prize looks at the level: at level 2 it plays animation2, while byd plays
    // animation4 at any level. A prize type not listed here falls back to animation6.
    return cards::pick(record["prize_type"].text(), {{"atw", "animation5"}, {"byd", "animation4"}, {"stamp", stamps}},
                       "animation6");
}

/// Until the third purchase, and as long as one is unfinished.
bool isCombinationOffered() {
    // Two cards, the Black Friday one and the New Year one, share this check and this record, so a
    // change here moves both.
    const Value& record = activity<ActivityComponent_Festival>().getBlackFridayPromotionInfoData();
    return record["purchase_times"].asInt() < 3 || !record["disconnect"].empty();
}

ActivityRules newYearCombinationRules() {
    const std::string folder = "activities/new_year_combination_promotion/";
    // Background and skeleton both take their number from here and therefore match: group 1 gives
    // lobby_display1.png and bg_display1.
    const auto group = [] { return std::to_string(tool::getUIDAbTest(User::getInstance().getUserId(), 2, 263)); };
    // The functions run after this one has returned, so they copy folder and group instead of
    // referring to them.
    return {.enable_func = isCombinationOffered,
            .bgFunc = [=] { return folder + "lobby_display" + group() + ".png"; },
            .spineConfigFunc = cards::skeleton([=] { return folder + "spines_l/bg_display" + group() + "/spine"; })};
}

ActivityRules halloweenBoxRules() {
    const auto isChosen = [] { return activity<ActivityComponent_BlindBox>().isHalloweenBoxPromotionChoosed(); };
    return {.enable_func = [] { return activity<ActivityComponent_BlindBox>().isHalloweenBoxPromotionAvailable(); },
            .getStrFunc = cards::choose(isChosen, "COMMON_BUTTON.get_now", "COMMON_BUTTON.pick_one")};
}

// ---- The lobby style. While the store's deal runs, the card advertises its price. ----

bool isLobbyStyleOnOffer() { return StoreControl::getInstance().isOfferPromotion(); }

// The stroke is as wide as the label, so the price text must be set before this runs. The label
// must also sit on a card already, since the sprite is added through that card.
void strikeOutPrice(Label& price) {
    const Size size = price.size();
    const LobbyCardSprite look{.path = "activities/lobby_style/textures/nopack/line.png", .pos = size.center()};
    if (Sprite* painted = LobbyCard::of(price)->addSprite(price, look)) {
        // Only the width is stretched: a picture 60 wide on a price 120 wide is scaled by 2 across
        // and 1 in height, which keeps the line's thickness.
        painted->setScale({size.width / painted->size().width, 1});
        return;
    }
    // Reached when the picture could not be added; a plain coloured bar then strikes the price
    // out.
    auto line = std::make_unique<ColorLayer>(Color{230, 40, 40, 255}, Size{size.width, 6});
    // Starting 3 below the middle centres the bar of height 6: on a label 40 high it covers 17 to
    // 23.
    line->setPosition({0, size.height / 2 - 3});
    price.addChild(std::move(line));
}

std::vector<LobbyCardLabel> lobbyStylePrices() {
    if (!isLobbyStyleOnOffer()) return {};
    const Value deal = StoreControl::getInstance().getStorePromotionInfo();
    // The old price comes first and gets the stroke; without original_price in the record it reads
    // 99.99. The price to pay goes into the skeleton's own slot label1.
    return {{.font = {.pos = Vec2{0, -56}, .width = 120},
             .text = cards::bonusText(deal["original_price"].asNumber(99.99), cards::Bonus::Dollars),
             .handleLabel = strikeOutPrice},
            {.text = convertPrice(deal["price"].asNumber()), .slot = LobbyCardLabel::Slot{.name = "label1"}}};
}

std::vector<LobbyCardSprite> lobbyStyleSprites() {
    // Read once, so that the sheet and the frames taken from it cannot disagree within one call.
    const bool isOffer = isLobbyStyleOnOffer();
    const std::string sheet = std::string("activities/lobby_style{language}/textures/lobby") + (isOffer ? "2" : "1");
    // Holds sheet by reference and so must not outlive this call; the sprites it returns carry
    // their own strings.
    const auto frame = [&sheet](const std::string& name) {
        return LobbyCardSprite{.path = "#" + sheet + "/" + name + ".png", .zOrder = 15, .packPath = sheet + ".plist"};
    };
    if (isOffer) return {frame("laborday_lobby_lbl04"), frame("laborday_lobby_lbl05"), frame("lobby_lbl06")};
    return {frame("laborday_lobby_lbl01"), frame("laborday_lobby_lbl02a"), frame("laborday_lobby_lbl02b")};
}

ActivityRules lobbyStyleRules() {
    using namespace cards;
    const std::string folder = "activities/lobby_style/";
    return {.bgFunc = choose(isLobbyStyleOnOffer, folder + "lobby_bg02.png", folder + "lobby_bg01.png"),
            .spineConfigFunc =
                skeleton(folder + "spines/lobby1/spine", choose(isLobbyStyleOnOffer, "animation1", "animation2")),
            .spineSpecialFunc = spritesInSlot(
                "reward1", sprite(folder + "textures/nopack/laborday_lobby_lbl02.png", {}, hasNoOfferPromotion)),
            .showSpriteFunc = lobbyStyleSprites,
            .showLabel = lobbyStylePrices};
}

// ---- The Independence Day trail ----

constexpr float kTrailCheckSeconds = 3;

struct TrailPoints {
    double current, target;
};

// If either number is missing there is no result, which callers can tell apart from zero points.
std::optional<TrailPoints> trailPoints() {
    const Value record = activityCenter().getActivityDataById(21083, "data");
    if (!record.has("current_points") || !record.has("target_points")) return std::nullopt;
    return TrailPoints{record["current_points"].asNumber(), record["target_points"].asNumber()};
}

LobbyCardProgress trailBar(TrailPoints points) {
    const std::string art = "activities/independence_day_push/lobby/idt_lobby_";
    // Placed relative to the number zone, 88 to its left, so the icon moves along if that zone
    // does.
    const LobbyCardSprite icon{.path = art + "img01.png", .pos = LobbyCard::kNumberZone - Vec2{88, 0}};
    return cards::progressBar(
        points.current, points.target, points.current >= points.target,
        {.bar = {.progress_bg = art + "img03.png", .progress_front = art + "img02.png", .progress_add_img = {icon}},
         .doneImage = {.path = art + "lbl02.png"}});
}

/// The filling is set once; count and tick follow the record.
void showTrailProgress(LobbyCard& card) {
    card.addSkeleton(card.art(), {.path = "activities/independence_day_push/spines_l/bg/spine"});
    const std::optional<TrailPoints> first = trailPoints();
    // With 60 of 50 points the card keeps its skeleton but gets no bar and no repeated check,
    // while 50 of 50 still shows a finished bar. The comparison is made only here, so a bar once
    // shown stays if the points later pass the target.
    if (!first || first->current > first->target) return;

    // The bar gets a node of its own, so a redraw can clear it without removing the skeleton.
    Node& holder = *libUI::createNode(card.art(), {.z = 1});
    // The percentage is copied in from the first reading. The card and the holder are held by
    // reference and must exist at each call; the repeating action therefore runs on the holder
    // itself.
    const auto draw = [&card, &holder, percent = trailBar(*first).percent] {
        const std::optional<TrailPoints> points = trailPoints();
        // Returning before the node is cleared leaves the last bar standing when the record is
        // gone.
        if (!points) return;
        LobbyCardProgress bar = trailBar(*points);
        bar.percent = percent;
        // Without this, every check would put another bar on top of the previous one.
        holder.removeAllChildren();
        card.addProgress(holder, bar);
        card.arrangeZones();
    };
    // The sequence below begins with its wait, so without this call the bar would be missing for
    // the first three seconds.
    draw();
    holder.run(action::forever(action::sequence(action::wait(kTrailCheckSeconds), action::call(draw))));
}

// ---- Challenges ----

cards::Sprites summerFinalDay() {
    LobbyCardSprite tag = cards::finalDayTag("activities/summer_five_three/nopack/final_lobby.png");
    tag.zOrder = 2;
    // The tag is made while the table is built, but the time is tested later. With 86400 seconds
    // left, exactly one day, it shows; with 86401 it does not.
    return cards::sprite(tag.path, tag,
                         [] { return activityCenter().getActivityLeftTime("summer_five_three") <= 86400; });
}

bool isSummerGridCollected() { return activity<ActivityComponent_FiveThree>().summer().grid().isAllCollected(); }

}

ActivityRuleTable rulesOfFestival() {
    using namespace cards;
    // Bare function names are stored for later, whereas entries with parentheses run now and
    // return the rules or functions to store.
    return {
        {"pay_to_sign_in", payToSignInRules()},
        {"three_stage_promotion",
         {.spineConfigFunc =
              skeleton("activities/three_stage_promotion/spines_l/bg_display/spine", threeStageAnimation)}},
        {"black_five_combination_promotion", {.enable_func = isCombinationOffered}},
        {"2020_bonus", {.showLabel = bonusLabel([] { return 900; }, Bonus::Mul)}},
        {"summer_five_three", {.no_show_lobby = isSummerGridCollected, .showSpriteFunc = summerFinalDay()}},
        {"new_year_challenge",
         {.customized_func =
              spritesAt(finalDay("new_year_challenge", "activities/new_year_challenge/final_day_tag.png", kAdCentre))}},
        {"lobby_style", lobbyStyleRules()},
        {"independence_day_push", {.spineSpecialFunc = showTrailProgress}},
        {"new_year_combination_promotion", newYearCombinationRules()},
        {"halloween_box_promotion", halloweenBoxRules()},
    };
}

}
