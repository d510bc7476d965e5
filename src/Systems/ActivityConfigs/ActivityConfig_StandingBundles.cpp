// Of the module Independence: the offers that have a flow of their own.

#include "engine/scene/Skeleton.h"
#include "src/Absent/AmazingStampController.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityViews.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/BlindBox/ActivityComponent_BlindBox.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/HourPromotion/ActivityComponent_HourPromotion.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

const ActivityComponent_Independence& offerCatalogue() { return activity<ActivityComponent_Independence>(); }
bool isAlbumPastNovice() { return !AmazingStampController::getInstance().getNoviceEndStatus(); }

/// The level that unlocks the collection for which an offer's prizes are.
int levelOfPrizeType(const Value& offer) {
    const LobbyControl& lobby = LobbyControl::getInstance();
    if (offer["prize_type"] == "atw") return lobby.getAtwLevel();
    // The stamp level is also the fallback, so an offer with any type other than "atw" or "byd"
    // gets the stamp lock.
    return offer["prize_type"] == "byd" ? lobby.getLoungeLevel() : lobby.getStampLevel();
}

// ---- Free prizes ----

const Value& onePlusOneRecord() { return activity<ActivityComponent_Festival>().getOnePlusOneFreeData(); }

std::vector<LobbyCardSpine> onePlusOneClip() {
    const std::string folder = "activities/one_plus_one_free_v2{language}/spines_l/";
    const std::string animation =
        cards::pick(onePlusOneRecord()["prize_type"].text(), {{"atw", "animation2"}, {"byd", "animation1"}});
    // An empty animation name means that the prize type was neither "atw" nor "byd". The stamp
    // folder is then used, and no animation is named for it.
    if (animation.empty()) return {{.path = folder + "lobby_stamp/spine"}};
    return {{.path = folder + "lobby_byd/spine", .animationName = animation}};
}

bool isOnePlusOneOffered() {
    return activity<ActivityComponent_Festival>().onePlusOneFreeAdCanShow() && isAlbumPastNovice();
}

Value twoFreeOffer() { return offerCatalogue().buyOneGetTwo.getBuyOneGetTwoFreeData(); }

bool isTwoFreeOffered() {
    for (const Value& mark : twoFreeOffer()["collect_list"].items())
        if (mark == 0) return isAlbumPastNovice();
    return false;
}

std::string twoFreeClip() {
    // A "byd" offer gives "lobby_byd" and an "atw" offer "lobby_atw". Other types leave the suffix
    // empty and use plain "lobby".
    const std::string suffix = cards::pick(twoFreeOffer()["prize_type"].text(), {{"atw", "_atw"}, {"byd", "_byd"}});
    return ActivityUtils::getSpinePathL("buy_one_get_two_free", "lobby" + suffix);
}

// Turns the prize type and the player's rank into the number of an animation in the prize clip.
// Each type has its own block of numbers: "byd" uses 4 and 5, "atw" 6 to 8, and "stamp" or "base"
// 1 to 3. A new type falls through to 1 until it gets a line here.
int threeAndOnePrizeAnimation() {
    const Value record = offerCatalogue().promotions.getIndependenceDayPromotionInfoData();
    const std::string type = record["prize_type"].asText("atw");
    // The rank in the record wins, and the user's own R level fills in when there is none. For
    // example, a "stamp" record without a rank, for a user at level 1, gives animation 3.
    const int64_t rank = record["r_level"].asInt(User::getInstance().getRLevel().asInt());
    if (type == "byd") return rank == 0 ? 5 : 4;
    if (type == "atw") return rank == 0 ? 8 : rank == 1 ? 7 : 6;
    if (type == "stamp" || type == "base") return rank >= 2 ? 2 : rank == 1 ? 3 : 1;
    return 1;
}

std::vector<LobbyCardSpine> threeAndOneClips() {
    // The backdrop names no animation. The prize clip builds its name on each call, so an "atw"
    // prize at rank 1 plays "animation7".
    return {{.path = "activities/three_and_one_for_free/spines_l/lobby_bt/spine"},
            {.path = "activities/three_and_one_for_free/spines_l/lobby_prize/spine",
             .animationName = "animation" + std::to_string(threeAndOnePrizeAnimation())}};
}

// ---- Pick one ----

/// The first two prizes of its third offer, without counts.
void showPickOnePrizes(Node& node) {
    LobbyCard* card = LobbyCard::of(node);
    auto* clip = dynamic_cast<Skeleton*>(node.item("spine"));
    // Prizes need somewhere to go: slots in the skeleton, or slots on the card when it is a
    // poster. A card that is not a poster and has no skeleton is left as it is.
    if (!card || (!clip && !card->isPoster())) return;
    Value prize = offerCatalogue().pickOne.getPickOneSalesData()[2]["pick_one_prize"];
    // Both coin fields go before the list is built, so neither can take up one of the two places.
    prize.erase("base_coins");
    prize.erase("chips");

    const std::vector<RewardItem> items = rewardItems(prize);
    // The cap also covers short lists: one prize fills one slot and an empty list adds nothing.
    for (size_t i = 0; i < std::min<size_t>(items.size(), 2); ++i) {
        // Some kinds of prize leave their field empty, and their name is then the key. It has to
        // match the key in the prize data, which is read with it on the next line.
        const std::string& field = items[i].kind->field.empty() ? items[i].kind->name : items[i].kind->field;
        // A map with a single entry, so that each slot is given its own prize and not the whole
        // set.
        const Value one = Value::map({{field, prize[field]}});
        // The order is reversed on purpose of the slot names: the first prize goes to "reward2"
        // and the second to "reward1".
        const char* slot = i == 0 ? "reward2" : "reward1";
        if (!clip) {
            cards::addPrizeToSlot(*card, slot, one, 1);
        } else if (clip->hasSlot(slot)) {
            Node* icon = libUI::createNode(*clip->slotNode(slot));
            // The call fills the icon and returns the number used to shift it: a result of 80
            // places the icon at x = -40.
            icon->setPosition({-updateCommonReward(icon, one, {.hideLabel = true, .can_show_info = false}) / 2, 0});
        }
    }
}

ActivityRules pickOneRules() {
    // The layout is listed ahead of showPickOnePrizes, which looks up its "spine" item by name on
    // the node it is given.
    const auto breathe = [](Node& layout) { breathingShake(layout.item("pickone_ad_lbl03")); };
    // Any purchase flag other than 0 takes the card away.
    return {.enable_func = [] { return offerCatalogue().pickOne.getPickOneSalessShowInfo()["purchase_flag"] == 0; },
            .new_node = cards::together(
                {cards::layoutNode("activities/pick_one/ui/lobby_node", {}, breathe), showPickOnePrizes})};
}

// ---- The daily check-in ----

const CheckIn& dailyCheckIn() { return activity<ActivityComponent_HourPromotion>().dailySign; }

LobbyCardFont dailyCheckInFont() {
    // Japanese moves the label 24 units to the left, and other languages keep it at the centre of
    // its slot.
    const bool isJapanese = LanguageController::getInstance().getLanguageKey() == LANGUAGE::JAPANESE;
    return {.pos = Vec2{isJapanese ? -24.f : 0, 0}};
}

ActivityRules dailyCheckInRules() {
    using namespace cards;
    // The purchase test has two uses: negated, it shows the worth label until the player has
    // bought, and as it stands it changes the button from get_now to redeem. Sharing it makes both
    // change at the same moment.
    const auto isBought = [] { return dailyCheckIn().isActive(); };
    const auto isPrizeReady = [] { return dailyCheckIn().isPrizeReady(); };
    const auto worth = [] { return StoreControl::getInstance().getDailySignInfoData()["reward_value"].asNumber(); };
    const LabelStyle style{
        .slot = LobbyCardLabel::Slot{.name = "label1"}, .shown = std::not_fn(isBought), .fontFunc = dailyCheckInFont};
    // Being offered and being shown are separate: once today's prize is taken, no_show_lobby hides
    // the card even though the offer may still run.
    return {.enable_func = [] { return dailyCheckIn().isOffered(); },
            .end_time = [] { return dailyCheckIn().endTime(); },
            .no_show_lobby = [] { return dailyCheckIn().isTakenToday(); },
            .spineConfigFunc = skeleton("activities/four_hours_to_check_in/spines/lobby/spine",
                                        choose(isPrizeReady, "animation2", "animation1")),
            .showLabel = bonusLabel(worth, Bonus::Dollars, style),
            .getStrFunc = choose(isBought, kRedeem, "COMMON_BUTTON.get_now")};
}

// ---- The level-up bundle ----

ActivityRules gradeBundleRules() {
    using namespace cards;
    // The lambdas below take this one by copy. The rules are used after this function has
    // returned, so a capture by reference would point at a local that is gone.
    const auto bundle = [] { return offerCatalogue().gradeBundle.getSpecialGradeBundleData(); };
    const auto clip = [] {
        return ActivityUtils::getSpinePathL("special_grade_bundle", byLanguage("en", "de", "jp", "cn"));
    };
    const auto left = [] { return activityCenter().getActivityLeftTime("special_grade_bundle"); };
    // A value of 20 is shown as "20X". This label is joined with the countdown further down, since
    // a card has a single showLabel.
    const Labels value = label([bundle] { return bundle()["value"].asText() + "X"; },
                               {.breath = std::nullopt, .slot = LobbyCardLabel::Slot{.name = "label1"}});
    // A bundle without an end time reports -1 as its end.
    return {.enable_func = [] { return offerCatalogue().gradeBundle.isSpecialGradeBundleAvailabel(); },
            .end_time = [bundle] { return bundle()["end_time"].asInt(-1); },
            .spineConfigFunc = skeleton(clip),
            .showLabel = allLabels({value, countDown(left, refreshLobby("ld_special_grade_bundle"))})};
}

// ---- The blind box ----

const Value& blindBoxRecord() { return activity<ActivityComponent_BlindBox>().getBlindBoxPromotionData(); }

bool isBlindBoxUnsold() {
    // A record without a collect flag reads as 1 and so hides the card, which keeps the box away
    // until its data has arrived. With the flag at 0, a purchase count of 1 still hides it.
    return blindBoxRecord()["collect_flag"].asInt(1) == 0 && blindBoxRecord()["purchase_count"].asInt() != 1;
}

std::string blindBoxButton() {
    const Value& opened = activity<ActivityComponent_BlindBox>().getBlindBoxPromotionOpen();
    // The opened box is preferred if it says whether a choice was made, and otherwise the
    // promotion's record is asked. A value of 0 there means that the button asks the player to
    // pick.
    const Value& chosen = (opened.has("is_choosed") ? opened : blindBoxRecord())["is_choosed"];
    return chosen == 0 ? "COMMON_BUTTON.pick_one" : cards::kGetCoins;
}

// ---- Pinball and the piggy ----

/// Its prizes must be for a collection that is open to the player.
bool isPinballOffered(bool withStamps) {
    const PinballMadness& pinball = offerCatalogue().pinball;
    // No reward board means no offer, so the type is not looked at.
    if (!pinball.getPinballMadnessRewardBoard()) return false;
    const std::string type = pinball.getPinballMadnessRewardType();
    if (type == "byd") return BuildYourDreamController::getInstance().isAvailable();
    if (type == "atw") return AroundTheWorldController::getInstance().isAvailable();
    // Stamps depend on the caller: pinball_madness passes whether the novice period is over, while
    // multi_madness passes true. An unknown type is refused.
    return type == "stamp" && withStamps;
}

/// Those of the collection.
std::vector<Package> pinballPackages() {
    const AroundTheWorldController& world = AroundTheWorldController::getInstance();
    const bool isForWorld = offerCatalogue().pinball.getPinballMadnessRewardType() == "atw" && world.isAvailable();
    // Packages are returned just for "atw" prizes with that collection available. "byd" and stamp
    // prizes get an empty list, so their cards add no packages here.
    return isForWorld ? world.getResource() : std::vector<Package>();
}

ActivityRules fortunePiggyStartRules() {
    // Being static, the name can be used inside both lambdas without a capture.
    static constexpr const char* kName = "fortune_piggy_start";
    const auto addView = [](Node& node) {
        // A view that could not be made is skipped. Otherwise the node takes ownership through the
        // move, and view must not be used afterwards.
        if (Own<Node> view = activityViews::createActivityView(kName, "FortunePiggyStartLobbyNode", kName))
            node.addChild(std::move(view));
    };
    return {
        .enable_func =
            [] { return cards::hasLevel(LobbyControl::getInstance().getStampLevel()) && isAlbumPastNovice(); },
        .new_node = addView,
        .getStrFunc = cards::choose(cards::isFinalDay(kName), "FORTUNE_PIGGY.btn_hurry", "FORTUNE_PIGGY.btn_tell_me")};
}

}

ActivityRuleTable rulesOfStandingBundles() {
    const auto hasCharms = [] { return offerCatalogue().promotions.getLuckyCharmsBlastData()["count"].asInt() > 0; };
    // Both rows with show_lock take the level from their own offer's prize type, so the lock
    // follows the collection being given away. The two madness rows share their packages and
    // differ in how they treat stamps.
    return {
        {"one_plus_one_free_v2",
         {.enable_func = isOnePlusOneOffered,
          .show_lock = [] { return levelOfPrizeType(onePlusOneRecord()); },
          .spineConfigFunc = onePlusOneClip}},
        {"pick_one", pickOneRules()},
        {"lucky_charms_blast", {.enable_func = hasCharms}},
        {"three_and_one_for_free", {.spineConfigFunc = threeAndOneClips}},
        {"four_hours_to_check_in", dailyCheckInRules()},
        {"special_grade_bundle", gradeBundleRules()},
        {"buy_one_get_two_free",
         {.enable_func = isTwoFreeOffered,
          .show_lock = [] { return levelOfPrizeType(twoFreeOffer()); },
          .spineConfigFunc = cards::skeleton(twoFreeClip)}},
        {"blind_box_promotion",
         {.enable_func = isBlindBoxUnsold,
          .end_time = [] { return blindBoxRecord()["end_ts"].asInt(-1); },
          .getStrFunc = blindBoxButton}},
        {"pinball_madness",
         {.enable_func = [] { return isPinballOffered(isAlbumPastNovice()); },
          .relative_resource_key = pinballPackages}},
        {"multi_madness",
         {.enable_func = [] { return isPinballOffered(true); }, .relative_resource_key = pinballPackages}},
        {"fortune_piggy_start", fortunePiggyStartRules()},
    };
}

}
