// What the birthday cake's popups show.

#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/Birthday/BirthdayCake.h"
#include "src/Systems/ActComps/Birthday/BirthdayEggs.h"
#include "src/Systems/ActComps/Birthday/BirthdayMissions.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"
#include "src/Systems/ActComps/Holidays/HolidayPages.h"

namespace ravo {

namespace cakePages {
namespace {

// Fills the birthday cake's popup pages from the cake's record and turns taps into calls on the
// cake. The load step registers each popup key with a fill function. That function writes text,
// progress, prize lines and buttons into the page it is given. Nothing is cached between fills, so
// a refresh after a step or rank event shows whatever the cake holds then. The callbacks capture
// the cake by reference, so it has to outlive the popups.
constexpr const char* kRankPopup = "birthday_cake_rank";
constexpr int64_t kTokensForBox = 50;
constexpr const char* kLayerIcons[] = {"heart", "star", "diamond", "crown"};

/// Towards the next layer; no bar when the cake is complete.
PlainProgress progressOf(const BirthdayCake& cake) {
    // The target is the need of the step after the current one: at step 2 it is what step 3 costs.
    // Callers treat a target of 0 as having no next layer.
    const int64_t need = cake.getBirthdayCakeNeedTokenByIndex(cake.getBirthdayCakeCurrentStep() + 1);
    return {static_cast<double>(cake.tokens()), static_cast<double>(need), "PLAIN_POPUP.bar_tokens"};
}

bool isPlusTierForSale(BirthdayCake& cake) { return cake.plusTier() && !cake.isBirthdayCakeUnluckStatus(); }

// Appends to the page's buttons, so call it after they are assigned; an assignment afterwards
// would drop the offer.
void offerPlusTier(BirthdayCake& cake, PlainPage& page) {
    if (isPlusTierForSale(cake))
        page.buttons.push_back(cake.plusTier().button([&cake] { cake.buyBirthdayCakePurchase(); }));
}

void addLayerChoices(BirthdayCake& cake, PlainPage& page) {
    page.text =
        isPlusTierForSale(cake) ? LanguageText{"FESTIVAL.cake_upgrade", {3}} : LanguageText{"FESTIVAL.choose_layer"};
    // `type` numbers the icons from 1 and moves on inside the text's initializer. `layer` is built
    // before that, so payload and label agree: the heart gets cake_type 1, the crown 4.
    for (int type = 1; const char* icon : kLayerIcons) {
        const Value layer = Value::map({{"index", cake.getBirthdayCakeCurrentStep() + 1}, {"cake_type", type}});
        page.choices.push_back({.text = {"FESTIVAL.layer_types", {type++}},
                                .icon = icon,
                                .tap = [&cake, layer] { cake.sendBirthdayCakePushNext(layer); },
                                .lit = true});
    }
}

// One line for one step in one lane. `data` names the lane in text because the collect popup reads
// it back that way. With the cake at step 2, both prizes of step 3 are locked, and the high prize
// of step 1 stays locked until the high lane is unlocked.
PlainLine prizeLine(BirthdayCake& cake, int step, PrizeLane lane) {
    const bool isPlus = lane == PrizeLane::High;
    const char* type = isPlus ? "high" : "free";
    const LanePrizes prizes = cake.getBirthdayCakePrizeByIndex(step);
    const Value data = Value::map({{"index", step}, {"type", type}});
    return {.text = {isPlus ? "FESTIVAL.layer_x_plus" : "FESTIVAL.layer_x", {step}},
            .prize = isPlus ? prizes.high : prizes.free,
            .button = plain::collect([&cake, data] { cake.showBirthdayCakeCollectPop(data); }),
            .done = !cake.canBirthdayCakeCollectedPrizeByIndexAndType(step, type),
            .locked = step > cake.getBirthdayCakeCurrentStep() || (isPlus && !cake.isBirthdayCakeUnluckStatus()),
            .lit = isPlus};
}

/// Only for tokens that no layer needs: a box would take them from the next one.
PlainLine boxLine(BirthdayCake& cake) {
    // A tap asks for a single box however many tokens there are: with 120 tokens the button is
    // enabled and `num` is still 1.
    const auto open = [&cake] { cake.sendBirthdayCakePushGraphBox(Value::map({{"num", 1}})); };
    return {.text = {"FESTIVAL.cake_box", {kTokensForBox}},
            .progress = {static_cast<double>(cake.tokens()), static_cast<double>(kTokensForBox)},
            .button = plain::button("btn", {"COMMON_BUTTON.open"}, open).onlyIf(cake.tokens() >= kTokensForBox)};
}

void fillCake(BirthdayCake& cake, PlainPage& page) {
    // Without a record the page is left as it came.
    if (!cake.getBirthdayCakeData()) return;
    const PlainProgress progress = progressOf(cake);
    // The test for a positive target matters: on a complete cake any token count would reach a
    // target of 0, and layer choices would be offered.
    if (progress.target > 0 && progress.value >= progress.target) {
        addLayerChoices(cake, page);
    } else {
        const bool isFinished = !cake.isBirthdayCakeNeedShow();
        // The number in the upgrade text tells the situation: 1 while tokens are still being
        // gathered, 2 for a finished cake, and 3, set in addLayerChoices, when a layer can be
        // chosen.
        page.text = isPlusTierForSale(cake)
                        ? LanguageText{"FESTIVAL.cake_upgrade", {isFinished ? 2 : 1}}
                        : LanguageText{isFinished ? "FESTIVAL.cake_finished" : "FESTIVAL.cake_about"};
        page.progress = progress;
    }

    if (!cake.isBirthdayCakeNeedShow()) page.lines.push_back(boxLine(cake));
    for (int step = 1; step <= BirthdayCake::getBirthdayCakeMaxCount(); ++step)
        for (const PrizeLane lane : {PrizeLane::Free, PrizeLane::High})
            page.lines.push_back(prizeLine(cake, step, lane));
    addBirthdayMissionLines(cake.getBirthdayCakeData(), page);

    // This assignment starts the button list afresh, so the pinata button and the plus tier's
    // offer have to be added after it.
    page.buttons = {plain::button("btn_rank", {"HOLIDAYS.ranking"}, [] { activities::openPopup(kRankPopup, true); })};
    if (PinataWeek::record())
        page.buttons.push_back(
            plain::button("btn_week", {"FESTIVAL.pinata"}, [] { activities::openPopup(PinataWeek::kPopup, true); }));
    offerPlusTier(cake, page);
}

// The push command takes the lane as a number, 1 for high and 0 for free, unlike the popup data,
// which holds "high" or "free". The payload is built now and kept in the call.
PlainCall collectPrize(BirthdayCake& cake, int step, PrizeLane lane) {
    return [&cake, payload = Value::map({{"index", step}, {"type", lane == PrizeLane::High ? 1 : 0}})] {
        cake.sendBirthdayCakePushGraph(payload);
    };
}

void fillCollect(BirthdayCake& cake, PlainPage& page) {
    const auto step = static_cast<int>(page.data["index"].asInt());
    const std::string type = page.data["type"].asText();
    const PrizeLane lane = laneOfType(type);
    const LanePrizes prizes = cake.getBirthdayCakePrizeByIndex(step);
    page.prize = lane == PrizeLane::High ? prizes.high : prizes.free;
    // The popup closes itself when there is no prize at this step or it can't be collected any
    // more.
    page.closed = !page.prize || !cake.canBirthdayCakeCollectedPrizeByIndexAndType(step, type);
    page.headline = {"PLAIN_POPUP.you_won"};
    page.buttons = {plain::collect(collectPrize(cake, step, lane)).closing()};
    // A free prize also shows the high prize of the same step, provided that one is still
    // collectable. A page opened for the high prize ends here.
    if (lane == PrizeLane::High || !cake.canBirthdayCakeCollectedPrizeByIndexAndType(step, "high")) return;
    page.lines = {festival::upgradePrizeLine(prizes.high, cake.isBirthdayCakeUnluckStatus(),
                                             collectPrize(cake, step, PrizeLane::High))};
    offerPlusTier(cake, page);
}

void fillTip(BirthdayCake& cake, PlainPage& page) {
    page.headline = {"FESTIVAL.tokens_gained", {page.data["diff_count"].asInt()}};
    // Only the presence of `first` is tested, not its value.
    page.text = {page.data.has("first") ? "FESTIVAL.layer_ready" : "FESTIVAL.cake_about"};
    page.progress = progressOf(cake);
}

void fillRanking(BirthdayCake& cake, PlainPage& page) {
    holidays::addRanking(page, cake.getBirthdayCakeRankInfo()["ranking"]);
}

void load(BirthdayCake& cake) {
    // Adapts a fill function that takes cake and page to the page-only callback the popups expect.
    const auto pageOf = [&cake](void (*fill)(BirthdayCake&, PlainPage&)) {
        return [&cake, fill](PlainPage& page) { fill(cake, page); };
    };
    const auto leave = [&cake] {
        cake.setBirthdayCakeDialog({});
        festival::updateSideIcon(BirthdayCake::kActivity);
    };
    // Asks for the ranking when its popup opens, if the cake allows a request. The popup also
    // refreshes on RANK_UPDATE, so a list that comes after opening still gets onto the page.
    const auto askForRanking = [&cake] {
        if (BirthdayCake::isShowBirthdayCake() && cake.canSendBirthdayCakeRank())
            BirthdayCake::sendBirthdayCakePushGraphRank();
    };
    addPlainPopups({"birthday_cake_popup", "birthday_cake_game_popup"},
                   {.fill = pageOf(fillCake),
                    .refreshOn = festival::events({EVENTNAMES::BIRTHDAY_CAKE::STEP_UPDATE}),
                    .onOpen = [&cake](ActivityBaseDialog& popup) { cake.setBirthdayCakeDialog(NodeHandle(&popup)); },
                    .onClose = leave});
    // Both keys show the same page; the fill function tells the lanes apart by the data's `type`.
    addPlainPopups({"birthday_cake_collect_lock_popup", "birthday_cake_collect_unLock_popup"},
                   {.fill = pageOf(fillCollect)});
    addPlainPopup({.key = "birthday_cake_tip_popup", .fill = pageOf(fillTip)});
    addPlainPopup({.key = kRankPopup,
                   .fill = pageOf(fillRanking),
                   .refreshOn = festival::events({EVENTNAMES::BIRTHDAY_CAKE::RANK_UPDATE}),
                   .onOpen = askForRanking});
}

}
}

void loadBirthdayCakePages(BirthdayCake& cake) { cakePages::load(cake); }

}
