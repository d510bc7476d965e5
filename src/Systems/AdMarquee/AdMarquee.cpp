/*
 * Registers the wheel's three popups with their download package, then loads the wheel's
 * controller. A popup may wait in the queue, so the builders of the wheel and the prize check
 * again, when they run, that there is still something to show, and return nullptr if not. The
 * prize dialog serves two sources, a wheel cell and a progress stage, and leaves the collecting to
 * the controller of that source.
 */
#include "src/Systems/AdMarquee/AdMarquee.h"

#include "engine/base/Steps.h"
#include "engine/scene/Button.h"
#include "src/Systems/AdMarquee/AdMarqueeController.h"
#include "src/Systems/AdMarquee/AdvertiseMarqueeDialog.h"
#include "src/Systems/AdReward/AdPrize.h"
#include "src/Systems/AdReward/AdRewardController.h"
#include "src/UI/PopupController.h"
#include "src/UI/TipDialog.h"

namespace ravo {

namespace {

/// Shows a cell's prize, given as its data, or that of a stage: {is_progress, reward_index}.
class AdvertiseMarqueeRewardDialog : public CreatorNode {
public:
    explicit AdvertiseMarqueeRewardDialog(const Value& data) : CreatorNode("advertise_marquee/ui/reward") {
        showDelay = 0.5;
        // The index counts from 1: the wheel sends its stage 0 as 1. Without is_progress the data
        // itself is the prize.
        if (data.has("is_progress")) _stage = data["reward_index"].asInt(1);
        _prize = _stage ? adRewards().getRewardListByIndex(*_stage) : data;
    }

    void loadControls() override {
        drawAdPrize(at("root.prize_node"), _prize, 2);
        onTap("root.btn_collect", [this] { collect(); });
    }

private:
    void collect() {
        Button& button = at<Button>("root.btn_collect");
        const float flight =
            _stage ? adRewards().collectStage(*_stage, button) : adWheel().collectPrize(_prize, button);
        // Hiding waits for the flight, so that the dialog does not vanish under it.
        steps(this).wait(flight).then([this] { hide(); });
    }

    std::optional<int64_t> _stage;
    Value _prize;
};

constexpr Tip kNoVideoNotice{
    .layout = "advertise_marquee/ui/ad_loading", .content = "COMMON_POP.content_ad_loading", .buttons = {{{"btn"}}}};

Own<Dialog> makeNoVideoNotice(const PopupData&) { return makeCreatorNode<TipDialog>(kNoVideoNotice); }

/// A reminder may have waited in the queue while its stage was collected.
Own<Dialog> makeAdWheel(const PopupData& data) {
    if (data.has("need_add_progress") && adRewards().getPushMapDataLeftNums() == 0) return nullptr;
    return popup<AdvertiseMarqueeDialog>(data);
}

/// The lobby and the wheel may both offer a cell's prize: it shows once.
Own<Dialog> makePrize(const PopupData& data) {
    // takeDueCell() clears the flag as it reads it, so a second popup for the same cell gets
    // nullptr. A stage's prize leaves the flag alone.
    if (!data.has("is_progress") && !adWheel().takeDueCell()) return nullptr;
    return popup<AdvertiseMarqueeRewardDialog>(data);
}

}

void loadAdMarquee() {
    const PopupPackage package{DOWNLOAD_TYPE::SYSTEMAD, "advertise_marquee"};
    popups().mergePopupConfig({
        {"ad_marquee_dialog", {makeAdWheel, package}},
        {"ad_marquee_reward_dialog", {makePrize, package}},
        {"ad_marquee_loading_dialog", {makeNoVideoNotice, package}},
    });
    adWheel().load();
}

}
