/*
 * Builds the activity rules for a player's early days: coupons, first offers, the guide's quest,
 * funds and introductions. rulesOfUserGuide gathers them in one table keyed by activity name, and
 * the builders above it fill the longer entries. Conditions, prices and times are held as
 * functions, so the controllers are asked again when a rule is called. For a fund card,
 * addFundClock builds the clock and runFundClock then keeps it in step with the time left.
 */
#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "src/Absent/RoadToRichesController.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/Prices.h"
#include "src/Common/ServerClock.h"
#include "src/Common/libMM.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/PlatformAccount.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/Coupon/ActivityComponent_Coupon.h"
#include "src/Systems/ActComps/UserGuide/ActivityComponent_UserGuide.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/UI/libUI.h"

#include <cmath>

namespace ravo {

namespace {

ActivityComponent_UserGuide& newPlayer() { return activity<ActivityComponent_UserGuide>(); }
const UserGuideControl& playerGuide() { return UserGuideControl::getInstance(); }
bool hasBoughtNothing() { return StoreControl::getInstance().isFirstPurchase(); }

/// An end that stays far ahead while the test holds, and has passed otherwise.
std::function<int64_t()> runningWhile(cards::Test isOn) {
    // A million seconds is about eleven and a half days. The end is worked out from the current
    // time on each call, so it moves ahead with the clock and is not reached while the test holds.
    constexpr int64_t kFarAhead = 1'000'000;
    return [isOn = std::move(isOn)] { return isOn() ? serverSeconds() + kFarAhead : -1; };
}

// ---- The beginner's coupons ----

bool hasSeenTheStore() { return libMM::getIntegerForKey("beginner_coupon_first_enter_store") == 1; }
bool isBeginnerCouponLeft() { return activity<ActivityComponent_Coupon>().needToShowBeginnerCoupon(); }

// Three pictures make up the coupon: a base, the times sign and the number. They are worked out
// from the coupon record on each call.
std::vector<LobbyCardSprite> beginnerCouponImages() {
    const Value record = activity<ActivityComponent_Coupon>().getActivity43022Data();
    // The index counts from 1, so 3 reads entry 2. An index of 0 or less becomes -1, which is why
    // the next line tests the entry before it reads a ratio.
    const Value& coupon = record["reward"]["coupon_list"][std::max<int64_t>(record["coupon_index"].asInt(), 0) - 1];
    // A ratio of 150 gives floor(1.5) + 1 = 2, and 200 gives 3. Without a coupon the number is 2.
    // The floor matters, because the text becomes part of a picture's file name and must be a
    // whole number.
    const std::string times = Value(coupon ? std::floor(coupon["ratio"].asNumber(200) / 100) + 1 : 2).asText();
    const auto image = [](const std::string& name) {
        return ActivityUtils::getImage(true, "beginner_coupon/nopack", name);
    };
    // Only the number has a text to stand in for its picture: for 2 the picture is "num2" and the
    // text "2X".
    return {{.path = image("lobby_img01"), .pos = Vec2{0, -120}},
            {.path = image("x"), .pos = Vec2{45, -50}},
            {.path = image("num" + times), .pos = Vec2{-30, -40}, .standInText = times + "X"}};
}

// The background is the same for all players, while the second clip is picked by language from the
// four named here.
std::vector<LobbyCardSpine> beginnerCouponClips() {
    return {{.path = ActivityUtils::getSpinePathL("beginner_coupon", "bg_display")},
            {.path = ActivityUtils::getSpinePathL("beginner_coupon", cards::byLanguage("en", "ge", "jp", "cn"))}};
}

ActivityRules beginnerCouponCard() {
    using namespace cards;
    // One coupon value serves the end time, the lobby test, the button text and the tap, so they
    // all speak of the same coupon.
    const Coupon coupon{"store", 71};
    // Two different questions are asked. The activity is enabled while the coupon component still
    // wants to show the coupon, but the lobby card also needs the coupon to be held. Both need a
    // first visit to the store.
    return {.enable_func = [] { return hasSeenTheStore() && isBeginnerCouponLeft(); },
            .end_time = runningWhile(holds(coupon)),
            .hasNoEnd = true,
            .no_show_lobby = [coupon] { return !hasSeenTheStore() || !coupon.isHeld(); },
            .spineConfigFunc = beginnerCouponClips,
            .showSpriteFunc = beginnerCouponImages,
            .getStrFunc = choose(holds(coupon), kRedeem, kGetCoins),
            .touchFunc = either(isBeginnerCouponLeft, redeem(coupon), {})};
}

// ---- The first purchase, and the store ----

double firstOfferPrice() { return StoreControl::getInstance().getStorePromotionInfo()["price"].asNumber(); }

void showFirstOffer() {
    PromotionControl::getInstance().showDealDialog(
        Value::map({{"type", "promotion_display"}, {"delay", 0}, {"from", "promotion_display"}}));
}

/// Without a deal in the store it has nothing to show or open, and so no card.
ActivityRules firstOfferCard() {
    using namespace cards;
    // Shared by the lobby test, the picture and the label, so that a price of 0 takes away all
    // three together.
    const Test hasPrice = [] { return firstOfferPrice() > 0; };
    // The picture depends on whether the price is above 1: 1.99 takes img005, while 0.99 and
    // exactly 1 take img006.
    const Text image =
        choose([] { return firstOfferPrice() > 1; }, "activities/promotion_display/newplayer_lobby_img005.png",
               "activities/promotion_display/newplayer_lobby_img006.png");
    return {.enable_func = [] { return hasBoughtNothing() && newPlayer().notPlayLobbyStyleActivities(); },
            .no_show_lobby = std::not_fn(hasPrice),
            .showSpriteFunc = sprite(image, {}, hasPrice),
            .showLabel = label([] { return convertPrice(firstOfferPrice()); }, {.shown = hasPrice}),
            .touchFunc = showFirstOffer};
}

bool isFirstStoreBonusDue() {
    // The next time may not be a number, and then no bonus is due. That test has to come before
    // the value is read as one.
    const Value& due = StoreControl::getInstance().nextTime();
    // The server time is in milliseconds and the due time in seconds. Dividing by 1000.0 keeps the
    // fraction: 5,000,500 becomes 5000.5, which is past a due time of 5000.
    return playerGuide().isNewUser() && due.isNumber() && getServerTime() / 1000.0 >= due.asNumber();
}

void showFirstMoneyBank() {
    StoreControl::getInstance().showPiggyOffer(
        Value::map({{"from", 43010}, {"from_supply", "lobby_l"}, {"is_cashback", true}}));
}

ActivityRules firstBankCouponCard() {
    using namespace cards;
    // The button and the tap share this coupon. While it is held the button shows and the tap can
    // use it; otherwise the tap falls back to the popup.
    const Coupon coupon{"piggy", 60};
    // The range takes in level 11 and leaves out level 20.
    return {.enable_func = [] { return hasLevel(11) && !hasLevel(20); },
            .buttonShowFunc = holds(coupon),
            .touchFunc = couponOr(coupon, popupOf("newuser_mb_coupon", "lobby_l"))};
}

// ---- While the guide's quest is open, the bonanza is for who has bought something and the welcome for who has not
// ----

ActivityRules coinBonanzaCard() {
    using namespace cards;
    // The split by purchase hides this card only outside the quest's test group. Inside it, a
    // player who has bought nothing is not kept from seeing this card beside welcome_to_qd, whose
    // own lobby rule does not ask about the test.
    const Number percent = [] { return StoreControl::getInstance().getCoinBonanzaMaxPercent(); };
    return {.enable_func =
                [] { return newPlayer().coinBonanza.isAvailable() && !newPlayer().coinBonanza.isCoinBonanzaEnd(); },
            .end_time = [] { return newPlayer().coinBonanza.endTime(); },
            .no_show_lobby =
                [] { return !playerGuide().isUGQABTest() && hasBoughtNothing() && playerGuide().isUGQAvailable(); },
            .bgFunc = Text(""),
            .showLabel = bonusLabel(percent, Bonus::Mul, {.slot = LobbyCardLabel::Slot{.name = "label1"}})};
}

std::vector<LobbyCardLabel> guidePeriodClock() {
    const cards::Number left = [] { return playerGuide().getUserGuideLeftTime(); };
    // A period that is over gets a still clock at zero. No countdown is started, so the event
    // below is not tied to it.
    if (left() <= 0) return {{.text = clockText(0)}};
    const cards::Tap tell = [] { activities::pushEvent(EVENTNAMES::ACTIVITY_C_SPECIAL::WELCOME_TO_QD_AD); };
    // The last pair of brackets runs the builder at once, because this function has to return the
    // labels and not the function that makes them.
    return cards::countDown(left, tell, {.day = "d ", .days = "d ", .hours = "h"})();
}

// ---- The funds ----

constexpr double kFundLastDay = 86'400;  // seconds

// Exactly 86,400 seconds left is already the last day, and 86,401 is not. Zero or less is no
// longer part of it.
bool isLastDayOfFund(double left) { return left > 0 && left <= kFundLastDay; }

/// The clock shows on the last day. The lobby is built anew when that day begins, and when it ends.
void runFundClock(Node& clock, Node* label, const std::string& name, const cards::Number& left) {
    // Sets the clock's first state here, so that it does not stand visible until the countdown
    // first reads the time.
    clock.setVisible(isLastDayOfFund(left()));
    // Keeps the time of the reading before, which is how it notices the moment the last day
    // begins. The name and the time source are copied, but the clock is held by reference, so this
    // must not run after the node is gone.
    auto read = [&clock, name, left, previous = left()]() mutable {
        // Read once per call, so the visibility, the test for the new day and the returned time
        // all rest on the same value.
        const double now = left();
        clock.setVisible(isLastDayOfFund(now));
        // The rebuild removes the label, so it waits until the label has been written.
        if (previous > kFundLastDay && now <= kFundLastDay)
            clock.run(action::call(cards::refreshLobby("ld_" + name + "1")));
        // Stored after the test above, so the rebuild is asked for once: going from 86,401 to
        // 86,400 triggers it, and the next reading starts from 86,400 and does not. A card opened
        // during the last day never triggers it.
        previous = now;
        return now;
    };
    // The key ends in "2" here and in "1" above, which keeps the two rebuilds of one fund apart.
    configCountDownLabel(label, std::move(read), cards::refreshLobby("ld_" + name + "2"));
}

void addFundClock(LobbyCard& card, const std::string& name, const cards::Number& left) {
    // A fund whose time is over gets no clock at all, and so no rebuild is asked for on its
    // behalf.
    if (left() <= 0) return;
    Node& clock = *libUI::createNode(card.art(), {.z = 100});
    clock.setName("time_node");
    // The layout has to be loaded into the clock before the label is looked up in it. If it has no
    // "label_time", the card adds a label of its own, so runFundClock gets a label either way.
    cards::layoutNode("activities/" + name + "/ui/" + name + "_lobby_time")(clock);
    Node* label = clock.item("label_time");
    runFundClock(clock, label ? label : &card.addLabel(clock, {.text = clockText(left())}), name, left);
}

ActivityRules fundCard(const std::string& name, cards::Test isOffered, cards::Number left) {
    using namespace cards;
    // Uses the clock's own test, so the animation and the clock agree on the last day: 86,400
    // seconds left picks animation2, while 86,401 or 0 picks animation1.
    const Text animation = choose([left] { return isLastDayOfFund(left()); }, "animation2", "animation1");
    return {.enable_func = std::move(isOffered),
            .spineConfigFunc = skeleton(ActivityUtils::getSpinePathL(name, "bg_display"), animation),
            .spineSpecialFunc = [name, left](LobbyCard& card) { addFundClock(card, name, left); }};
}

// The name gives both the folder and the layout file, so "get_free_coins" loads
// "activities/get_free_coins/ui/get_free_coins_lobby". The second argument lists the children of
// that layout that get the breathing motion.
ActivityRules introductionCard(const std::string& name, std::vector<std::string> breathing) {
    const auto breathe = [breathing = std::move(breathing)](Node& layout) {
        for (const std::string& child : breathing) breathingShake(layout.item(child));
    };
    return {.new_node = cards::layoutNode("activities/" + name + "/ui/" + name + "_lobby", {}, breathe)};
}

}

ActivityRuleTable rulesOfUserGuide() {
    using namespace cards;
    // Serves as both the switch and the end time of road_to_riches_display, so the end has passed
    // as soon as the controller is no longer available.
    const Test isRoadOpen = [] { return RoadToRichesController::getInstance().isAvailable(); };
    // Used twice for ugq_display: it keeps the card out of the lobby outside the test group, and
    // it picks spine2 within the group and spine1 elsewhere.
    const Test isInQuestTest = [] { return playerGuide().isUGQABTest(); };
    return {
        {"road_to_riches_display",
         {.enable_func = isRoadOpen,
          .end_time = runningWhile(isRoadOpen),
          .hasNoEnd = true,
          .touchFunc = [] { RoadToRichesController::getInstance().showRoadToRichesDialog(); }}},
        {"beginner_coupon", beginnerCouponCard()},
        {"ugq_display",
         {.enable_func = [] { return playerGuide().isUGQAvailable(); },
          .end_time = [] { return static_cast<int64_t>(playerGuide().getUGQEndTime()); },
          .no_show_lobby = std::not_fn(isInQuestTest),
          .spineConfigFunc = skeleton(choose(isInQuestTest, "activities/ugq_display/spines_l/spine2/spine",
                                             "activities/ugq_display/spines_l/spine1/spine"))}},
        {"promotion_display", firstOfferCard()},
        {"newuser_mb", {.touchFunc = showFirstMoneyBank}},
        {"newuser_store_bonus",
         {.enable_func = isFirstStoreBonusDue, .touchFunc = store({.from = "newuser_store_bonus"})}},
        {"connect_facebook",
         {.enable_func =
              [] {
                  // Offers the connection only while the player is not logged in with Facebook, so
                  // the activity is off once the login is made.
                  return !LoginControl::getInstance().accounts().platform(ACCOUNT_PLATFORM::FACEBOOK).isLoggedIn();
              }}},
        {"coin_bonanza", coinBonanzaCard()},
        {"welcome_to_qd",
         {.enable_func = [] { return playerGuide().isUserGuideEndTimeNewUserType(); },
          .end_time = [] { return static_cast<int64_t>(playerGuide().getUserGuideEndTime()); },
          .no_show_lobby = [] { return !hasBoughtNothing() && playerGuide().isUGQAvailable(); },
          .showLabel = guidePeriodClock}},
        {"newuser_mb_coupon", firstBankCouponCard()},
        {"newuser_fund", {.enable_func = [] { return newPlayer().noviceFund.isNewUserFundOffered(); }}},
        {"novice_fund", fundCard(
                            "novice_fund", [] { return newPlayer().noviceFund.isNoviceFundOffered(); },
                            [] { return newPlayer().noviceFund.fund().leftTime(); })},
        {"get_free_coins", introductionCard("get_free_coins", {"title"})},
        {"mission_introduction", introductionCard("mission_introduction", {"img1", "img2"})},
        {"veteran_fund", fundCard(
                             "veteran_fund", [] { return newPlayer().veteranFund.fund().isOffered(); },
                             [] { return newPlayer().veteranFund.fund().leftTime(); })},
    };
}

}
