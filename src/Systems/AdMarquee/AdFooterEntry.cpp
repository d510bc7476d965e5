/*
 * Describes the lobby footer's entries for the ad wheel and the ad rewards. A table row per kind
 * decides what the badge counts and what the face shows below its icon, and adFooterEntry turns
 * that row into callbacks for the footer. The face refreshes on two update events, while a timer
 * of its own lets the combined display alternate between time and progress. The kinds open the
 * same wheel dialog, but only the combined one has a condition for being shown and reports its
 * taps.
 */
#include "src/Systems/AdMarquee/AdFooterEntry.h"

#include "engine/scene/Action.h"
#include "src/Common/Config.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Systems/AdMarquee/AdMarqueeController.h"
#include "src/Systems/AdReward/AdRewardController.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {

struct AdEntryRow {
    int id;
    const char* key;
    bool countsSpins, countsStages;
    enum class Shows { Nothing, CountOfTen, TimeAndProgress } shows;
};

/// In the order of AdEntry.
constexpr AdEntryRow kAdEntries[] = {
    {40, "ad", true, true, AdEntryRow::Shows::TimeAndProgress},
    {41, "ad_reward", false, true, AdEntryRow::Shows::CountOfTen},
    {42, "ad_bonus", true, false, AdEntryRow::Shows::Nothing},
};

/// Spins wait, and the player has neither used one nor watched a video since the login.
bool areAdsUntouched() {
    const int64_t spins = adWheel().getLotteryMachineDataLeftNums();
    // Both counts are compared with the values noted at login: using a spin changes the first,
    // watching a video the second, and either one ends the beckoning.
    return spins > 0 && activityLobby().getFooterLoginTag("ad_marquee") == spins &&
           activityLobby().getFooterLoginTag("ad_reward") == adRewards().getPushMapDataAdCount();
}

/// The icon, with the day's progress or the time left below it.
class AdFooterFace : public Node {
public:
    explicit AdFooterFace(AdEntryRow::Shows shows)
        : _shows(shows), _layout(*libUI::createCreatorNode(*this, "lobby/ui/footer_ad")) {
        part("timer_node").setVisible(shows == AdEntryRow::Shows::TimeAndProgress);
        part("progress_node").setVisible(shows == AdEntryRow::Shows::CountOfTen);
        for (const std::string_view event : {EVENTNAMES::AD_REWARD::UPDATE_RED, EVENTNAMES::AD_SET::UPDATE_RED})
            EventCenter::getInstance().registerObjectEvent(
                event, [this] { refresh(); }, this);
        // Fills the labels once at the start, since the events report only later changes.
        refresh();
        if (shows == AdEntryRow::Shows::TimeAndProgress) flipLater();
    }

private:
    Node& part(std::string_view name) const { return nodeAt(_layout, fmt::format("root.info.{}", name)); }

    void refresh() {
        const AdProgress progress = adRewards().progress();
        // The count-of-ten face has a fixed goal; the other takes its goal from the progress
        // itself. With 3 of 10 the bar stands at 30.
        const int64_t goal = _shows == AdEntryRow::Shows::CountOfTen ? 10 : progress.goal();
        nodeAt<Label>(part("progress_node"), "p_label").setText(fmt::format("{}/{}", progress.count, goal));
        nodeAt<ProgressBar>(part("progress_node"), "bar")
            .setPercentage(100.f * static_cast<float>(progress.count) / static_cast<float>(goal));
        libUI::configFooterCountDownLabelInTime(&part("timer_node.timer_label"),
                                                [] { return adRewards().getPushMapDataLeftTime(); });
        beckon(areAdsUntouched());
    }

    void beckon(bool isOn) {
        Node& icon = nodeAt(_layout, "root.pulse");
        // Each refresh comes through here, so a running pulse is stopped before another starts.
        // The scale is reset as well, because stopping midway would leave the icon at a size
        // between.
        icon.stopActions();
        icon.setScale(1);
        if (isOn) libUI::runBreathAction(&icon);
    }

    // Waits once rather than repeating; flip asks for the next wait itself, after its turn is
    // over, so the turns cannot overlap.
    void flipLater() {
        run(action::sequence(action::wait(4), action::call([this] { flip(); })));
    }

    /// Once every stage is collected it rests on the time.
    void flip() {
        const bool showsTime = part("timer_node").visible();
        const AdProgress progress = adRewards().progress();
        // The test applies only while the time shows. If the last stage is collected while the
        // progress shows, one more turn brings the time back, and there it stays. The wait goes
        // on, so new stages start the turning again.
        if (showsTime && progress.countOf(AdProgress::State::Collected) == std::ssize(progress.stages))
            return flipLater();
        // Runs when the width has shrunk to 0, so the exchange of the two parts is not seen.
        const auto swap = [this, showsTime] {
            part("timer_node").setVisible(!showsTime);
            part("progress_node").setVisible(showsTime);
        };
        nodeAt(_layout, "root.info")
            .run(action::sequence(action::scaleTo(0.2f, Vec2{1, 0}), action::call(swap), action::scaleTo(0.2f, 1),
                                  action::call([this] { flipLater(); })));
    }

    AdEntryRow::Shows _shows;
    Node& _layout;
};

void openAdWheel() {
    constexpr int kFirstBuild = 250;
    LoginControl::getInstance().bans().checkIsRestrictUser();
    // A build below 250 gets the update dialog instead of the wheel.
    if (Config::getInstance().versionCode() < kFirstBuild) return popups().popupDialogDirectly("update");
    // After a tap during the download, a reached stage may have opened it already.
    if (popups().getDialog("ad_marquee_dialog")) return;
    adWheel().showAdMarqueeDialog();
}

void recordAdEntryTap(int id) {
    // Counts from 1 through the entries shown now, so the reported place depends on which others
    // are visible. An entry that is not shown reports nothing.
    int place = 0;
    for (const FooterEntry* entry : LobbyFooterControl::getInstance().shown()) {
        ++place;
        if (entry->id != id) continue;
        send_codeInfo(Splunk_Type::RECORD,
                      Value::map({{"pid", PID::lobby_main}, {"bid", BID::lobby_F(place)}, {"nid", PID::ad_set}}));
    }
}

}

FooterEntry adFooterEntry(AdEntry kind) {
    // The kind is the index into the table, so a new kind needs its row at the same place.
    const AdEntryRow& row = kAdEntries[static_cast<size_t>(kind)];
    FooterEntry entry{.id = row.id, .key = row.key, .open = openAdWheel};
    // The callbacks outlive this call, but row refers to the table, which lasts as long as the
    // program, so holding it by reference is sound.
    entry.face = [&row]() -> Own<Node> { return std::make_unique<AdFooterFace>(row.shows); };
    // With 2 spins and 3 stages left, the "ad" row counts 5, "ad_reward" 3 and "ad_bonus" 2.
    entry.count = [&row] {
        return (row.countsSpins ? adWheel().getLotteryMachineDataLeftNums() : 0) +
               (row.countsStages ? adRewards().getPushMapDataLeftNums() : 0);
    };
    if (kind != AdEntry::Combined) return entry;
    entry.shows = [] { return adWheel().isAvailable() && adWheel().getLotteryMachineData(); };
    // Replaces the plain opening set above. The tap is recorded even if openAdWheel showed the
    // update dialog or found the wheel open already.
    entry.open = [&row] {
        openAdWheel();
        recordAdEntryTap(row.id);
    };
    return entry;
}

}
