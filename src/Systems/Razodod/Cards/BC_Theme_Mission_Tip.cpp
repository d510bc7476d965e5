/*
 * Shows a bubble over a slot that either tells what a mission asks for or offers the awards of a
 * finished one, then leaves by itself. Entering the scene calls show, which picks a look and
 * starts a five second timer; a tap on the collect button disarms that timer. Collecting runs on
 * two strands: the request to the server, and a timed sequence of flights and shrinking plates.
 * The controller's delay flag joins them: it is set before the request goes out and cleared when
 * the flights are over or when the bubble hides early.
 */
#include "src/Systems/Razodod/Cards/BC_Theme_Mission_Tip.h"

#include "engine/scene/Button.h"
#include "src/Absent/MissionPassNewController.h"
#include "src/Common/GameScene.h"
#include "src/Common/Nodes.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Razodod/Cards/CardControls.h"
#include "src/Systems/Razodod/Cards/MissionParts.h"
#include "src/Systems/Razodod/MissionGo.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/TouchEvents.h"

#include <cmath>

namespace ravo {

BC_Theme_Mission_Tip::BC_Theme_Mission_Tip(const BCMissionTipData& tip, bool isPortrait)
    : _tip(tip), _layout(missionParts::addLayout(*this, "tip_mission")) {
    _layout.setPosition({0, 40});
    // Replaces x and keeps the layout's own y. A distance of 120 gives x = -120 in portrait and
    // 120 in landscape. fitMissionBubble reads the sign of this x later to learn which side must
    // stay where it is.
    const auto moveAside = [&](std::string_view body, float distance) {
        part(body).setPosition({isPortrait ? -distance : distance, part(body).position().y});
    };
    moveAside("node_mission.center_node", 120);
    moveAside("node_finish.center_node", 100);
    part("node_mission").setVisible(false);
    part("node_finish").setVisible(false);
    report("show");
}

Node& BC_Theme_Mission_Tip::part(std::string_view path) const { return nodeAt(nodeAt(_layout, "root"), path); }

Node& BC_Theme_Mission_Tip::award(std::string_view path) const {
    return nodeAt(part("node_finish.center_node.awards_bg"), path);
}

void BC_Theme_Mission_Tip::report(std::string_view action) const {
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::razodod_uzederezu_tip},
                                                   {"action", action},
                                                   {"tid", _tip.theme_id},
                                                   {"mission_type", _tip.mission_data.type}}));
}

// ---- Coming and going ----

void BC_Theme_Mission_Tip::show() {
    // Whether the mission is complete comes from the copy in _tip, while showMissionLook asks the
    // controller for the current state. If the controller or the catalogue no longer has the
    // mission, neither look is shown and the bubble goes.
    if (_tip.mission_data.isComplete())
        showFinishLook();
    else if (!showMissionLook())
        return hide();
    // popIn starts from whatever scale the node has, so the layout must be at 0 first.
    _layout.setScale(0);
    _layout.run(missionParts::popIn());
    // The timer keeps running after a tap, hence the check. A collect takes four seconds or more,
    // so one begun in the third second would otherwise be cut off in the fifth.
    run(action::sequence(action::wait(5), action::call([this] {
                             if (!_isClicked) hide();
                         })));
}

void BC_Theme_Mission_Tip::hide() {
    // The timer, a refusal and the end of a collect can each call this; the first call wins.
    if (std::exchange(_isHiding, true)) return;
    // Ends the timer and a collect sequence under way, so that no later step of it touches the
    // shrinking bubble.
    stopActions();
    // Releases the hold if this bubble's tap has set it. Without the test of _isClicked, a bubble
    // that was never tapped could end the hold of a collect begun elsewhere.
    if (_isClicked && razodod().getDelayCollectMissionFlag()) razodod().setDelayCollectMission(false);
    _layout.stopActions();
    _layout.run(action::sequence(missionParts::popOut(), action::call([this] { removeFromParent(); })));
}

// ---- The two looks ----

bool BC_Theme_Mission_Tip::showMissionLook() {
    // Looked up by index each time: after a collect the same call finds the mission that has taken
    // the old one's place.
    const BCMissionState* mission = razodod().getMissionDataByMissionIndex(_tip.mission_index);
    const BCMissionConfigEntry* entry = mission ? missionParts::findEntry(*mission) : nullptr;
    part("node_finish").setVisible(false);
    if (!entry) return false;
    const LanguageLabel& label = ctorUIComponent<LanguageLabel>(&part("node_mission.center_node.label1"))
                                     .setOriginMaxWidth(300)
                                     .setStringConfig(entry->desc_func(*mission));
    fitMissionBubble(label.getLanguageSize());
    part("node_mission").setVisible(true);
    return true;
}

/// It lies over the reels: no larger than its text. The side at the tail stays.
void BC_Theme_Mission_Tip::fitMissionBubble(Size text) {
    Node &body = part("node_mission.center_node"), &ground = nodeAt(body, "bg");
    const Size before = ground.size(), now{text.width + 40, text.height + 32};
    ground.setSize(now);
    // When the ground shrinks, the body moves inward by half of the lost width and down by half of
    // the lost height. With a ground 400 wide, a text of 200 and x = -120, the new width is 240,
    // aside is 80 and x becomes -40: the right edge stays at 80.
    const float aside = (before.width - now.width) / 2;
    body.setPosition(body.position() - Vec2{std::copysign(aside, body.position().x), (before.height - now.height) / 2});
}

void BC_Theme_Mission_Tip::showFinishLook() {
    part("node_finish").setVisible(true);
    const BCMissionExp flames = razodod().getMissionExp(_tip.mission_data, _tip.mission_index);
    missionParts::showFlames(award("bg1.exp_node"), award("bg1.origin_node"), flames, 0.4f);
    // The struck-through base has a meaning just when the number shown is higher than it.
    award("bg1.origin_node").setVisible(flames.shown > flames.base);
    addTouchEvent(&award("bg1.exp_node.exp_btn"), [flames] { missionParts::showFlameInfo(flames.shown); });

    // Without a node from the mission pass _passExp stays null; placeAwards then hides its plate
    // and flyPassExp does nothing. The layout owns the node, and _passExp merely points to it.
    if (Own<MissionPassExpNode> made = MissionPassNewController::getInstance().createExpNode()) {
        made->setName("mp_node");
        made->updateExp(RazododState::getMissionTypeByIndex(_tip.mission_index), _tip.mission_data.grade);
        _passExp = award("bg2.mp_parent").addChild(std::move(made));
    }
    _third = BCThirdReward(_tip.mission_data, _tip.mission_index);
    _third.show(award("bg3.reward_3"), 0.75f);
    // Must follow the two steps above, since it decides by _passExp and _third which plates are
    // visible.
    placeAwards();
    addTouchEvent(&part("node_finish.center_node.collect_btn"), [this] { onTouchMissionCollect(); });
}

/// A slot without a reward leaves no gap.
void BC_Theme_Mission_Tip::placeAwards() {
    award("bg2").setVisible(_passExp != nullptr);
    award("bg3").setVisible(static_cast<bool>(_third));
    const int others = award("bg2").visible() + award("bg3").visible();
    // Three plates stand at -80, 0 and 80, two at -50 and 50, and a single one at 0.
    const float distance = others == 2 ? 80 : 100;
    float x = -distance * static_cast<float>(others) / 2;
    for (const char* slot : {"bg1", "bg2", "bg3"}) {
        if (!award(slot).visible()) continue;
        award(slot).setPosition({x, 0});
        x += distance;
    }
}

// ---- Collect ----

void BC_Theme_Mission_Tip::onTouchMissionCollect() {
    // _isHiding is tested first, so a tap on a bubble that is already leaving does not set
    // _isClicked.
    if (_isHiding || std::exchange(_isClicked, true)) return;
    report("collect");
    nodeAt<Button>(part("node_finish"), "center_node.collect_btn").setEnabled(false);
    // The listener and the hold are in place before the request is sent at the end of this method,
    // so an answer finds both ready however fast it comes.
    razodod().listenEvent("bc_collect_refused", this, [this] { hide(); });
    razodod().setDelayCollectMission(true, this);
    razodod().setCollectIndex(_tip.mission_index);

    missionParts::flyFlames(*this, getWorldPos(&award("bg1.exp_node.exp_spine")), worldPoint());
    // Counted from the tap: the flames' plate shrinks at 1.5 s, the pass points fly at 2 s, the
    // third reward is credited at 3 s, and the next mission follows at 4 s, or at 4.5 s if there
    // is a third reward.
    run(action::sequence(action::wait(1.5f), action::call([this] { cardControls::shrinkAway(award("bg1")); }),
                         action::wait(0.5f), action::call([this] { flyPassExp(); }), action::wait(1),
                         action::call([this] { creditThirdReward(); }), action::wait(_third ? 1.5f : 1),
                         action::call([this] { showNextMission(); })));
    sendMissionCollect(_tip.mission_index);
}

void BC_Theme_Mission_Tip::flyPassExp() {
    if (!_passExp) return;
    cardControls::shrinkAway(award("bg2"));
    _passExp->setForceHide(true);
    _passExp->flyNode(*this, worldPoint(), 0.5f, 0.5f);
}

void BC_Theme_Mission_Tip::creditThirdReward() {
    // With no third reward there is nothing to wait for; otherwise credit calls finishCollect when
    // it is done.
    if (!_third) return finishCollect();
    cardControls::shrinkAway(award("bg3"));
    BCThirdReward::credit(award("bg3.reward_3"), *scene(), {this, [this] { finishCollect(); }});
}

void BC_Theme_Mission_Tip::finishCollect() {
    if (_isHiding) return;
    // finishCollect is reached from creditThirdReward and again from showNextMission, in either
    // order. The flag lets the first call push the event and release the hold, and the second one
    // skip both.
    if (razodod().getDelayCollectMissionFlag()) {
        EventCenter::getInstance().pushEvent(EVENTNAMES::DAILY_MISSION::MISSION_ACCEPT_STAR);
        razodod().setDelayCollectMission(false);
    }
    if (_isHiding) return;  // the server has refused
    Node& stamp = part("node_finish.center_node.img_finish");
    stamp.setVisible(true);
    stamp.setScale(0);
    stamp.run(missionParts::popIn());
}

void BC_Theme_Mission_Tip::showNextMission() {
    const auto turn = [this] {
        // The next mission comes with the reply and the end of the hold; coins may still be in the air.
        finishCollect();
        if (_isHiding) return;
        const BCMissionState* next = razodod().getMissionDataByMissionIndex(_tip.mission_index);
        // A next mission bound to a slot that is not being played has no place in this bubble.
        const bool isElsewhere = next && next->theme_id > 0 && !missionGo::isPlaying(next->theme_id);
        // While the controller still counts this index as being collected, the old mission would
        // be shown again, so the bubble leaves instead. If there is a next mission to show, the
        // sequence below goes on, grows the layout and hides it after two seconds.
        if (!isElsewhere && !razodod().isCollectingMission(_tip.mission_index) && showMissionLook()) return;
        _layout.setVisible(false);  // it has shrunk already, and would pop up again
        hide();
    };
    // The turn comes when popOut has brought the scale to 0, so the change of looks is not seen.
    _layout.run(action::sequence(missionParts::popOut(), action::call(turn), action::scaleTo(0.2f, 1.1f),
                                 action::scaleTo(0.1f, 1), action::wait(2), action::call([this] { hide(); })));
}

}
