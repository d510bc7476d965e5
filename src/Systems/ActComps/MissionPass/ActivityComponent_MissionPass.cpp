/*
 * Lists the stages of the Christmas challenge and pays out the ones that are filled. Each new
 * block is stored by setData, which queues the main popup if a stage is due. A collect button
 * sends the stage's number, and the reply goes through setData again before a second popup shows
 * the win, which is credited when that popup closes.
 */
#include "src/Systems/ActComps/MissionPass/ActivityComponent_MissionPass.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

namespace {

constexpr std::string_view kCollectChristmasStage = "collect_mission_pass_christmas_challenge";
constexpr const char* kChristmasStages = "mission_pass_christmas_challenge_main";
constexpr const char* kChristmasStagePopup = "mission_pass_christmas_challenge_collect";

// Reads the win from the data that the popup was opened with, so it has to be opened with the
// collect reply.
void fillChristmasStagePrize(PlainPage& page) {
    page.text = {"LINKED_ACTIVITY.stage_complete"};
    page.prize = Value::map({{"coins", page.data["win"].asNumber()}});
    page.buttons = {plain::ok()};
}

}

ActivityComponent& components::MissionPass() { return activity<ActivityComponent_MissionPass>(); }

void ActivityComponent_MissionPass::load() {
    route(kCollectChristmasStage, &ActivityComponent_MissionPass::onCollectMissionPassChristmasChallenge);
    const ActivityLook look{"PLAIN_POPUP.title_christmas", "green", "stars", "gift"};
    addPlainPopup({.key = kChristmasStages,
                   .look = look,
                   .fill = [this](PlainPage& page) { fillStages(page); },
                   .timeLeft = [this] { return stagesLeftTime(); },
                   .outlasts = true});
    addPlainPopup({.key = kChristmasStagePopup, .look = look, .fill = fillChristmasStagePrize});
    activities::addEnterHandler(kChristmasStages, [this](const Value&, Once<> next) {
        // Tested again because the stage may have been collected since it was queued. The chain
        // goes on through next either way.
        if (!isStageDue()) return next();
        activities::openPopup(kChristmasStages, true, {}, std::move(next));
    });
}

void ActivityComponent_MissionPass::setData(const Value& data, std::string_view) {
    keepBlock(data["activity_21011_christmas_challenge"], _christmas);
    if (isStageDue()) activities::addEnterHandleData(kChristmasStages);
}

bool ActivityComponent_MissionPass::isStageDue() const {
    // Due means filled and not collected: 5 of 5 with collected 0 counts, 4 of 5 does not.
    for (const Value& stage : _christmas["stages"].items())
        if (stage["collected"] == 0 && stage["progress"] == stage["target"]) return true;
    return false;
}

void ActivityComponent_MissionPass::sendCollectMissionPassChristmasChallenge(int stageIndex) {
    // Callers count stages from 1 and the server from 0, so stage 3 goes out as type 2.
    activities::send(kCollectChristmasStage, Value::map({{"type", stageIndex - 1}}));
}

void ActivityComponent_MissionPass::onCollectMissionPassChristmasChallenge(const Value& message) {
    // Comes first so that the stage list is up to date when the prize shows. If another stage is
    // due, this also queues the main popup again.
    setData(message, {});
    activities::openPopup(kChristmasStagePopup, true, message, [prize = BookedPrize(message)] { prize.credit(); });
}

int64_t ActivityComponent_MissionPass::stagesLeftTime() const { return activities::leftUntil(_christmas["end_ts"]); }

/// After the end only the stages that he has reached are left.
void ActivityComponent_MissionPass::fillStages(PlainPage& page) {
    // Without an end_ts the challenge counts as running, so missing data does not show it as
    // ended.
    const bool isOver = _christmas.has("end_ts") && stagesLeftTime() <= 0;
    page.text = {isOver ? "PLAIN_POPUP.ended" : "PLAIN_POPUP.spin_to_fill"};
    int number = 0;
    for (const Value& stage : _christmas["stages"].items()) {
        // Counted before any stage is skipped, so the number stays the stage's own place. If only
        // stages 1 and 3 were reached by the end, their buttons still send 1 and 3.
        ++number;
        const PlainProgress progress{stage["progress"].asNumber(), stage["target"].asNumber()};
        if (isOver && progress.value < progress.target) continue;
        const auto collect = [this, number] { sendCollectMissionPassChristmasChallenge(number); };
        page.lines.push_back({.text = {"PLAIN_POPUP.spin_x_times", {stage["target"].asInt()}},
                              .progress = progress,
                              .prize = stage["prize"],
                              .button = plain::collect(collect).onlyIf(progress.value >= progress.target),
                              .done = stage["collected"] == 1});
    }
}

}
