/*
 * Shows the day's videos and stage prizes in one dialog and collects a single stage in another.
 * Both read their data from the ad reward controller and hear about changes through events. A tap
 * in the collecting dialog goes to the controller, whose prize event later closes that dialog and
 * makes the progress dialog redraw its stages. The video count is read once per progress dialog,
 * so a redraw changes the stages but not the count.
 */
#include "src/Systems/AdReward/AdReward.h"

#include "engine/base/Steps.h"
#include "engine/scene/Action.h"
#include "src/Systems/AdReward/AdPrize.h"
#include "src/Systems/AdReward/AdRewardController.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

namespace {

/// The day's videos on a bar of ten, whatever the server's targets are.
class AdvertiseRewardDialog : public CreatorNode {
public:
    AdvertiseRewardDialog() : CreatorNode("advertise_reward/ui/main") {}

    void loadControls() override {
        namespace events = EVENTNAMES::AD_REWARD;
        EventCenter::getInstance().registerObjectEvent(
            events::ADSUCCESSFUL, [this] { hide(); }, this);
        for (const std::string_view event : {events::ADFAIL, events::ON_AD_PRIZE, events::TRA_AD_FAILED})
            EventCenter::getInstance().registerObjectEvent(
                event, [this] { updateRootNode(); }, this);
        setProgress();
        updateRootNode();
        libUI::popupSuccessively({&at("root.reward_1"), &at("root.reward_2"), &at("root.reward_3")}, 5 / 30.f,
                                 10 / 30.f);
    }

private:
    // The bar's marks are not evenly spaced, so each count has its own percentage. The clamp keeps
    // the index inside the eleven entries, and more than ten videos still give 100.
    float percentOf(int64_t videos) const {
        static constexpr float kLandscape[] = {0, 8, 17, 28, 40, 48, 60, 70, 80, 87, 100};
        static constexpr float kPortrait[] = {0, 10, 18, 28, 40, 48, 60, 70, 80, 89, 100};
        const int64_t row = std::clamp<int64_t>(videos, 0, 10);
        return isPortrait ? kPortrait[row] : kLandscape[row];
    }

    /// Moves only over the part that the player has not seen yet.
    void setProgress() {
        auto& bar = at<ProgressBar>("root.progress.bar");
        const float start = percentOf(adRewards().getUserGuidePushMap());
        const float end = percentOf(_count);
        // Runs as the last step of the motion, so a bar that is closed midway moves again next
        // time.
        const auto remember = [this] { adRewards().setUserGuidePushMap(_count); };
        bar.setPercentage(std::min(start, end));
        // Covers a count already seen and also a new day: with 7 stored and 1 watched, the bar
        // stands at the lower mark and 1 is stored. With 2 stored and 5 watched in landscape, it
        // moves from 17 to 48.
        if (end <= start) return remember();
        bar.run(action::sequence(action::progressFromTo(1, start, end), action::call(remember)));
    }

    void updateRootNode() {
        // One threshold per stage, so the length must match `stages`. These follow the video
        // count, while the dimming below follows the stage's state: at 6 videos the first two end
        // images show, collected or not.
        constexpr int kThresholds[] = {3, 6, 10};
        const AdProgress progress = adRewards().progress();
        for (size_t i = 0; i < progress.stages.size(); ++i) {
            const bool isCollected = progress.stages[i].state == AdProgress::State::Collected;
            Node& prize = at(fmt::format("root.reward_{}.reward_node", i + 1));
            drawAdPrize(prize, progress.stages[i].prize, 1.1f + 0.1f * static_cast<float>(i));
            if (isCollected) prize.setColor({95, 95, 95, 255});
            at(fmt::format("root.reward_{}.ad_lmg02", i + 1)).setVisible(isCollected);
            at(fmt::format("root.bg_start.img_start_{}", i + 1)).setVisible(_count < kThresholds[i]);
            at(fmt::format("root.bg_end.img_end_{}", i + 1)).setVisible(_count >= kThresholds[i]);
        }
        at<Label>("root.label_progress").setText(fmt::format("{}/10", _count));
        libUI::configCountDownLabel(
            &at("root.time_node.label_time"), [] { return adRewards().getPushMapDataLeftTime(); }, [this] { hide(); });
    }

    const int64_t _count = adRewards().getPushMapDataAdCount();
};

/// Collects the stage "reward_index", and stays until its prize has been shown.
class AdvertiseRewardCollectDialog : public CreatorNode {
public:
    explicit AdvertiseRewardCollectDialog(const Value& data)
        : CreatorNode("advertise_reward/ui/reward"), _stage(data["reward_index"].asInt(1)) {
        showDelay = 1;
    }

    void loadControls() override {
        EventCenter::getInstance().registerObjectEvent(
            EVENTNAMES::AD_REWARD::ON_AD_PRIZE, [this] { hide(); }, this);
        drawAdPrize(at("root.prize_node"), adRewards().getRewardListByIndex(_stage), 2);
        onTap("root.btn_collect", [this] {
            constexpr double kReplyTimeout = 10;
            const float flight = adRewards().collectStage(_stage, at<Button>("root.btn_collect"));
            // A reply without a prize raises no event, so the dialog would stay open with its
            // button switched off. After a flight of 1.5 s it closes at 11.5 s at the latest.
            steps(this).wait(flight + kReplyTimeout).then([this] { hide(); });
        });
    }

private:
    int64_t _stage;
};

}

void loadAdReward() {
    const PopupPackage package{DOWNLOAD_TYPE::SYSTEMAD, "advertise_reward"};
    popups().mergePopupConfig({
        {"ad_reward_dialog", {popup<AdvertiseRewardDialog>, package}},
        {"ad_reward_collect_dialog", {popup<AdvertiseRewardCollectDialog>, package}},
    });
    adRewards().load();
}

}
