/*
 * Keeps two star records, one with a single target and one with three, and shows their bars and
 * prizes as popups. take stores both and each stored record pushes the progress event of a
 * playable skin, on which its bar popup is refilled. Due prizes are found by the lobby entry
 * handler or the bar's claim button; the prize popup's button sends the collect, and
 * onCollectAtwCboPrize stores the reply, shows the reward and then opens a bar again. load binds
 * popups and handler to this object, so it must outlive them.
 */
#include "src/Systems/ActComps/CBO/StarBooster.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view kStarPrizeEntry = "atw_cbo";
constexpr int kStarPrizes = 3;
constexpr int kStarsOfFirstBar = 100;

// Both members are views and own nothing, so a skin may only be made from strings that last, such
// as literals.
struct StarSkin {
    std::string_view activity, progressEvent;

    std::string barPopup() const { return std::string(activity) + "_popup"; }
    std::string prizePopup() const { return std::string(activity) + "_collect_popup"; }
};

constexpr StarSkin kOneTargetSkins[] = {{"generic_cbo", EVENTNAMES::GENERICCBO::GENERICCBO_SHOW_PROGRESS},
                                        {"stamp_cbo", EVENTNAMES::STAMPCBO::STAMPCBO_SHOW_PROGRESS},
                                        {"byd_cbo_deluxe", EVENTNAMES::BYDCBODELUXE::BYDCBODELUXE_SHOW_PROGRESS},
                                        {"birthday_cbo", EVENTNAMES::BIRTHDAYCBO::BIRTHDAYCBO_SHOW_PROGRESS}};
constexpr StarSkin kThreeTargetSkin{"atw_cbo", EVENTNAMES::ATWCBO::ATWCBO_SHOW_PROGRESS};

// Null when none can play.
const StarSkin* oneTargetSkin() {
    // Takes the first playable skin in the order of the table; as the four share one record, at
    // most one of them is shown.
    const auto* skin = std::ranges::find_if(kOneTargetSkins, activities::canPlay, &StarSkin::activity);
    return skin == std::end(kOneTargetSkins) ? nullptr : skin;
}
const StarSkin* threeTargetSkin() {
    return activities::canPlay(kThreeTargetSkin.activity) ? &kThreeTargetSkin : nullptr;
}

// Settles the callback on each path: it runs at once when there is nothing to open, goes to the
// prize popup when a prize is due, and is dropped for the bar. A due prize wins over the bar even
// when showsBar is set.
void showPrizeOrBar(const StarSkin* skin, bool isDue, const Value& data, bool showsBar, Once<> callback) {
    if (!skin || (!isDue && !showsBar)) return callback();
    if (isDue) return popups().popupDialogDirectly(skin->prizePopup(), data, std::move(callback));
    callback.drop();
    popups().popupDialogDirectly(skin->barPopup());
}

// ---- Pages ----

void addStarOffers(PlainPage& page) {
    for (const Value& offer : StoreControl::getInstance().getAtwCboData().items())
        page.lines.push_back({.text = {"STORE_DEALS.boost_and_stars", {offer["balloon_bonus_ratio"], offer["star"]}},
                              .prize = offer,
                              .button = plain::buy(offer)});
}

void fillOneTargetBar(PlainPage& page, const StarBooster& booster) {
    const Value& record = booster.oneTarget();
    page.text = {"STORE_DEALS.star_bar"};
    page.prize = record["prize"];
    page.progress = {record["star"].asNumber(), record["target"].asNumber(), "PLAIN_POPUP.bar_stars"};
    if (!booster.isBarFull()) return addStarOffers(page);
    // A full bar swaps the star text and the store offers for a headline and the claim button.
    page.text = {};
    page.headline = {"STORE_DEALS.bar_full"};
    // The popup's callback moves on to the prize check, so whatever waited for the bar goes on
    // after the prize.
    const auto check = [&booster](ActivityBaseDialog& popup) {
        booster.isAtwCboCollectFull(false, popup.takeCallback());
    };
    page.buttons = {plain::button("btn_claim", {"COMMON_BUTTON.claim"}, check).closing()};
}

void fillThreeTargetBar(PlainPage& page, const StarBooster& booster) {
    const Value& record = booster.threeTargets();
    const double stars = record["star"].asNumber();
    // The bar runs to the last target; the two before it are stages on the way.
    page.progress = {stars, record["target"][kStarPrizes - 1].asNumber(), "PLAIN_POPUP.bar_stars"};
    // lit means reached and done means already paid, so a choice that is lit but not done is one
    // that duePrizes lists.
    for (size_t i = 0; i < record["target"].size(); ++i)
        page.choices.push_back({.text = {"STORE_DEALS.x_stars", {record["target"][i]}},
                                .prize = record["prize_list"][i],
                                .done = record["has_reward"][i].asInt() != 0,
                                .lit = stars >= record["target"][i].asNumber()});
    if (booster.duePrizes().empty()) return addStarOffers(page);
    const auto check = [&booster](ActivityBaseDialog& popup) {
        booster.isNewAtwCboCollectFull(false, popup.takeCallback());
    };
    page.buttons = {plain::button("btn_claim", {"COMMON_BUTTON.claim"}, check).closing()};
}

void fillOneTargetPrize(PlainPage& page, const StarBooster& booster) {
    page.headline = {"PLAIN_POPUP.you_won"};
    page.prize = booster.oneTarget()["prize"];
    page.buttons = {plain::collect([&booster] { booster.sendCollectAtwCboPrize(); }).closing()};
}

/// The server pays all that is due up to the prize that is named.
void fillThreeTargetPrizes(PlainPage& page, const StarBooster& booster) {
    // The numbers must ascend, as duePrizes gives them, because the last one read is the one sent.
    // For [1, 2] both prizes are merged into the page and 2 is sent.
    int64_t last = 0;
    for (const Value& number : page.data["prizelist"].items()) {
        last = number.asInt();
        // Prize numbers start at 1, the list at 0.
        mergeCommonReward(booster.threeTargets()["prize_list"][last - 1], page.prize);
    }
    page.headline = {"PLAIN_POPUP.you_won"};
    page.buttons = {plain::collect([&booster, last] { booster.sendCollectNewAtwCboPrize(last); }).closing()};
}

}

void StarBooster::load() {
    using Fill = void (*)(PlainPage&, const StarBooster&);
    const auto addPopups = [this](const StarSkin& skin, Fill fillBar, Fill fillPrize) {
        addPlainPopups({skin.barPopup(), std::string(skin.activity) + "_levelup"},
                       {.fill = [this, fillBar](PlainPage& page) { fillBar(page, *this); },
                        .refreshOn = {std::string(skin.progressEvent)}});
        addPlainPopup({.key = skin.prizePopup(),
                       .fill = [this, fillPrize](PlainPage& page) { fillPrize(page, *this); },
                       .outlasts = true});
    };
    for (const StarSkin& skin : kOneTargetSkins) addPopups(skin, fillOneTargetBar, fillOneTargetPrize);
    addPopups(kThreeTargetSkin, fillThreeTargetBar, fillThreeTargetPrizes);

    activities::addEnterHandler(kStarPrizeEntry, [this](const Value&, Once<> next) {
        // One target is checked first, and its callback starts the check of the three, which in
        // turn gets next. The lambda is mutable because next is moved out of it, so it can run
        // just once.
        isAtwCboCollectFull(
            false, [this, next = std::move(next)]() mutable { isNewAtwCboCollectFull(false, std::move(next)); });
    });
}

// ---- Records ----

void StarBooster::take(const Value& data, bool isLogin) {
    const Value &one = data["cbo_deluxe_status"], &three = data["cbo_deluxe_status_three"];
    setAtwCboData(one);
    setAtwCboNewData(three);
    // isBarFull reads the stored record, so this must follow setAtwCboData. The two has() tests
    // look at the incoming data, so that a record without these fields does not count as full.
    const bool isFull = one.has("star") && one.has("target") && isBarFull();
    // A record with three targets queues the entry by its mere presence; the handler finds out
    // whether a prize is due and goes on if not.
    if (isLogin && (isFull || three)) activities::addEnterHandleData(kStarPrizeEntry);
}

void StarBooster::setAtwCboData(const Value& record) {
    if (!keepBlock(record, _oneTarget)) return;
    if (const StarSkin* skin = oneTargetSkin()) activities::pushEvent(skin->progressEvent);
}

void StarBooster::setAtwCboNewData(const Value& record) {
    if (!keepBlock(record, _threeTargets)) return;
    if (const StarSkin* skin = threeTargetSkin()) activities::pushEvent(skin->progressEvent);
}

Value StarBooster::duePrizes() const {
    Value numbers = Value::list();
    // With 250 stars, targets 100, 200, 300 and has_reward 1, 0, 0 the result is [2]: the first is
    // paid, the third not reached. A missing has_reward reads as 1, so an empty record has no
    // prize due.
    for (int i = 0; i < kStarPrizes; ++i) {
        const bool isReached = _threeTargets["star"].asNumber() >= _threeTargets["target"][i].asNumber();
        if (isReached && _threeTargets["has_reward"][i].asInt(1) == 0) numbers.push(i + 1);
    }
    return numbers;
}

// ---- Prizes ----

void StarBooster::isAtwCboCollectFull(bool showCboFlag, Once<> callback) const {
    showPrizeOrBar(oneTargetSkin(), isBarFull(), {}, showCboFlag, std::move(callback));
}

void StarBooster::isNewAtwCboCollectFull(bool showCboFlag, Once<> callback, Value prizelist) const {
    // An empty list stands for "work it out": the due prizes are then taken from the stored
    // record.
    if (prizelist.empty()) prizelist = duePrizes();
    showPrizeOrBar(threeTargetSkin(), !prizelist.empty(), Value::map({{"prizelist", prizelist}}), showCboFlag,
                   std::move(callback));
}

void StarBooster::sendCollectAtwCboPrize() const { activities::send("collect_cbo_deluxe_star"); }

// Shares its command with the one-target prize; only the index tells the two requests apart.
void StarBooster::sendCollectNewAtwCboPrize(int64_t index) const {
    activities::send("collect_cbo_deluxe_star", Value::map({{"index", index}}));
}

void StarBooster::onCollectAtwCboPrize(const Value& reply) {
    if (reply.empty()) return;
    // Copied because take may replace the stored record, while showBarAfterPrize needs the stars
    // from before the collect.
    const Value before = _threeTargets;
    take(reply, false);  // first: with nothing to show, the display ends at once
    collectCommonReward(reply, {.update_chips = true}, [this, before, reply] { showBarAfterPrize(before, reply); });
}

void StarBooster::showBarAfterPrize(Value before, const Value& reply) {
    if (!threeTargetSkin()) {
        if (const StarSkin* skin = oneTargetSkin()) popups().popupDialogDirectly(skin->barPopup());
        return;
    }
    // 130 stars before the collect leave 30, and the bar opens with 30 as both star and add_star.
    // With 100 or fewer nothing is carried over, and the bar opens on the record that take stored.
    const double surplus = before["star"].asNumber() - kStarsOfFirstBar;
    if (surplus <= 0) return popups().popupDialogDirectly(kThreeTargetSkin.barPopup());

    before.set("star", surplus).set("add_star", surplus).set("from", "another_progress");
    takeFields(reply["cbo_deluxe_status_three"], before, {"has_reward"});
    // Must precede the popup: fillThreeTargetBar reads the stored record and not the popup's data.
    setAtwCboNewData(before);
    popups().popupDialogDirectly(kThreeTargetSkin.barPopup(), before);
}

}
