/*
 * Fills the endless train's popup from the record that the activity component holds, and sends
 * taps back to that component as collect requests. One fill function adds the stage prizes and
 * then the stations, and it is registered to refresh on CHECK_SHOW and HIDE_PRIZE. The page's own
 * state is a single step number: CHECK_SHOW notes it, addStations uses it to mark a station as
 * bought, and a HIDE_PRIZE that carries a station clears it.
 */
#include "src/Systems/ActComps/EndlessTrain/EndlessTrainPage.h"

#include "engine/scene/Action.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/EndlessDeal/ChainLine.h"
#include "src/Systems/ActComps/EndlessTrain/ActivityComponent_EndlessTrain.h"

namespace ravo {

namespace {

ActivityComponent_EndlessTrain& train() { return activity<ActivityComponent_EndlessTrain>(); }

void addStages(PlainPage& page) {
    const Value& record = train().getEndlessTrainData();
    const Value& points = train().getEndlessTrainStagePrizeCfg();
    const double tokens = record["token"].asNumber();
    for (size_t i = 0; i < record["stage_prize"].size(); ++i) {
        const double needed = points[i].asNumber();
        const bool isTaken = train().getEndlessTrainStagePrizeCollected()[i].asInt() != 0;
        // A reached stage is due until its prize is taken: with 12 tokens, a stage of 10 is lit
        // and a stage of 20 is locked.
        const bool isDue = tokens >= needed && !isTaken;
        page.choices.push_back(
            {.text = isDue ? LanguageText{"COMMON_BUTTON.collect"} : LanguageText{"STORE_DEALS.x_bricks", {needed}},
             .prize = record["stage_prize"][i]["reward"],
             .tap = [i] { train().sendCollectEndlessTrainStagePrize(static_cast<int>(i) + 1); },
             .done = isTaken,
             .locked = tokens < needed,
             .lit = isDue});
        // The bar moves on while its target is already reached, so it stops at the first stage
        // still ahead. With 12 tokens and stages of 10, 20 and 30, a target of 10 gives way to 20,
        // which stays. Past the last stage, the last target remains.
        if (page.progress.target <= tokens) page.progress = {tokens, needed, "PLAIN_POPUP.bar_bricks"};
    }
}

void noteTokenBar(ActivityBaseDialog& popup) {
    train().setEndlessTrainInteractiveItem({popup.item("root.body.progress")});
}

void bumpTokenBar() {
    if (const NodeHandle& bar = train().getEndlessTrainInteractiveItem().fly_end_node)
        bar->run(action::sequence(action::scaleTo(0.12f, 1.1f), action::scaleTo(0.18f, 1)));
}

// The list must be present and empty. The record starts as an empty map, so without the first test
// a train that has no data yet would count as arrived.
bool hasTrainArrived() {
    const Value& record = train().getEndlessTrainData();
    return record.has("reward_info") && record["reward_info"].empty();
}

}

void EndlessTrainPage::load() {
    using namespace EVENTNAMES::ENDLESS_TRAIN;
    const auto fill = [this](PlainPage& page) {
        addStages(page);
        addStations(page);
    };
    addPlainPopups(
        {"endless_train_popup", "endless_train_levelup", "c_21099_popup"},
        {.fill = fill, .refreshOn = {std::string(CHECK_SHOW), std::string(HIDE_PRIZE)}, .onOpen = noteTokenBar});

    EventCenter& events = EventCenter::getInstance();
    events.registerEvent(CHECK_SHOW, "EndlessTrainPage",
                         [this] { _boughtStation = train().getEndlessTrainData()["reward_info"][0]["step"].asInt(); });
    events.registerEvent(HIDE_PRIZE, "EndlessTrainPage", [this](const Value& station) {
        // Comes before the return below, because a stage prize can also be the last thing
        // collected on an arrived train.
        if (hasTrainArrived()) activities::pushEvent(FINISH);
        if (!station) return;  // a stage prize
        _boughtStation = 0;
        bumpTokenBar();
        sideIcons().refresh("endless_train");
        sideIcons().refresh("c_21099");
    });
}

void EndlessTrainPage::addStations(PlainPage& page) const {
    const Value& record = train().getEndlessTrainData();
    // Its price data replaces the station's own product where the steps match; other stations keep
    // what their record says.
    const Value& item = StoreControl::getInstance().getEndlessTrainBuyData();  // of the next one that costs money
    if (hasTrainArrived()) page.text = {"STORE_DEALS.train_arrived"};
    for (const Value& station : record["reward_info"].items()) {
        const int64_t number = station["step"].asInt();
        // The first station in the list is the next one, since no line has been added before it.
        const bool isNext = page.lines.empty();
        const ChainLine line{.number = number,
                             .prize = station["reward"],
                             .product = item["step"].asInt() == number ? item : station["product"],
                             .isFree = !station.has("paid"),
                             .isNext = isNext,
                             .isBought = isNext && (record["purchase_flag"].asInt() == 1 || number == _boughtStation)};
        // The request names no station, so the same tap serves each line.
        page.lines.push_back(line.line([] { train().sendCollectEndlessTrain(); }));
    }
}

}
