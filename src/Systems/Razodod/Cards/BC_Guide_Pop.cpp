/*
 * Runs a two-step tutorial over the main dialog, steered by the saved guide index: 0 shows the
 * reward track, 1 the mission cards, and other values end it. Both steps lift nodes of the dialog
 * into the overlay, point a speech bubble at them, and take a tap only after the bubble has popped
 * in. A tap in step 1 leads back to showGuideByStep; step 2 ends in guideFinish, as does a step
 * that finds nothing to lift. The dialog and its cards are held by handles, which are tested again
 * after waits.
 */
#include "src/Systems/Razodod/Cards/BC_Guide_Pop.h"

#include "engine/render/View.h"
#include "engine/scene/Button.h"
#include "engine/scene/Lists.h"
#include "src/Common/Nodes.h"
#include "src/Include/Screen.h"
#include "src/Systems/Razodod/Cards/BCGuideBubble.h"
#include "src/Systems/Razodod/Cards/MissionParts.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/Adapt.h"
#include "src/UI/GuideOverlay.h"
#include "src/UI/Language/LanguageController.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

// The saved index counts the steps already done, so 2 means that both are behind the player.
constexpr int kGuideMission = 4, kGuideFinished = 2;

bool playerReads(std::string_view language) { return LanguageController::getInstance().getLanguageKey() == language; }

/// Where the track shows its last rewards.
Vec2 endOfTrack(const BCRewardOffsetData& track, bool isPortrait) {
    // With minOffset -2000, closingCell 300 and rewardCell 150 the track stops at x -1875, short
    // of its far end.
    if (!isPortrait) return {track.minOffset + track.closingCell - track.rewardCell - 25, 0};
    // The part of a cell that a view of whole cells lacks: height 700 and rewardCell 150 leave a
    // remainder of 100, so partCell is 50. An exact fit gives a whole cell. The test keeps a zero
    // out of fmod, which would return NaN.
    const float partCell = track.rewardCell > 0 ? track.rewardCell - std::fmod(track.view.height, track.rewardCell) : 0;
    return {0, -(track.closingCell + track.levelCell + partCell)};
}

/// The missions that can be collected, and mission 4; but none of the list's first two rows. In the list's order.
std::vector<int> guideCandidates() {
    std::vector<int> missions = razodod().getEnableCollectMissionIndex();
    if (!std::ranges::count(missions, kGuideMission)) missions.push_back(kGuideMission);
    std::erase_if(missions, [](int index) { return RazododState::getIdxByIndex(index) < 2; });
    // The key is the row, not the mission index: mission 7 in row 3 comes before mission 4 in row
    // 5.
    std::ranges::sort(missions, {}, RazododState::getIdxByIndex);
    return missions;
}

}

BC_Guide_Pop::BC_Guide_Pop(BCMissionHost& dialog, bool isPortrait)
    : _dialog(&dialog),
      _isPortrait(isPortrait),
      _overlay(*addChild(std::make_unique<GuideOverlay>())),
      _layout(missionParts::addLayout(*this, "guide_node_new", isPortrait)) {
    setName("bc_guide");
    // The wheel would scroll the lists under the lifted nodes.
    addMouseListener(_layout, {.scrolled = [](Vec2, Vec2) { return true; }});
}

void BC_Guide_Pop::show() {
    const auto place = [this] {
        setPosition(app().view().size().center());
        setScale(SHRINKSCALE_H());
    };
    onWindowChanged(*this, place);
    place();
    // A lifted node keeps its size on the screen, so the dashboard has to finish growing first.
    constexpr float kDashboardOpening = 0.65f;
    // The wait is an action of this node, so a hide() within it also cancels the start.
    run(action::sequence(action::wait(kDashboardOpening), action::call([this] { showGuideByStep(); })));
}

// Actions stop first, so that no pending step runs on nodes already returned. The lifted nodes
// must go back before this node leaves, because the overlay is its child. Nothing may touch the
// members after the removal.
void BC_Guide_Pop::hide() {
    stopActions();
    _overlay.putAllBack();
    razodod().updateEvent("bc_guide_closed");
    removeFromParent();
}

// The index is stored before hide() raises its event, so a listener reads the finished value. A
// bare hide() leaves the index alone, and the next show() takes up the same step.
void BC_Guide_Pop::guideFinish() {
    razodod().setLocalGuideIndex(kGuideFinished);
    hide();
}

// Puts a single card back while the others stay lifted: mission 1 in portrait, mission 3 in
// landscape.
void BC_Guide_Pop::resumeChipCard() { _overlay.putBack(_cards[_isPortrait ? 1 : 3].get()); }

void BC_Guide_Pop::showGuideByStep() {
    // A dialog that is gone counts as finished, so neither step starts without one.
    const int done = _dialog ? razodod().getLocalGuideIndex() : kGuideFinished;
    if (done == 0)
        showMissionGuideNode();
    else if (done == 1)
        showMissionStandardNode();
    else
        guideFinish();
}

Node& BC_Guide_Pop::tip() const { return nodeAt(*_step, "tip"); }

// Has to come first in a step, because tip() and the pointing methods read the _step set here.
// Only the layout branch of this step stays visible, with bubble and hand hidden until
// showTipNode.
void BC_Guide_Pop::beginStep(int step, std::function<void(Vec2 at)> onTap) {
    _isClickable = false;
    const std::string name = fmt::format("guide_node{}", step);
    for (const Own<Node>& each : _layout.children()) each->setVisible(each->name() == name);
    _step = &nodeAt(_layout, name + ".tip_node");
    tip().setVisible(false);
    nodeAt(*_step, "other.img_tap").setVisible(false);
    fitGuideBubble(tip(), step);
    // The flag is read at the moment of the tap, so taps during the track's travel or the pop-in
    // do nothing.
    nodeAt<Button>(*_step, "guide_btn")
        .setHandler([this, onTap = std::move(onTap)](Button::Event event, const Touch& touch) {
            if (event == Button::Event::Ended && _isClickable) onTap(touch.at);
        });
}

// Callers place the bubble beforehand, as it is moved into the window here while still at full
// scale. The pop-in takes 0.5 seconds, and only then do taps count.
void BC_Guide_Pop::showTipNode() {
    keepGuideBubbleInWindow(tip());
    tip().setVisible(true);
    tip().setScale(0);
    tip().run(action::sequence(action::scaleTo(0.2f, 1.1f), action::scaleTo(0.2f, 0.95f), action::scaleTo(0.1f, 1),
                               action::call([this] {
                                   _isClickable = true;
                                   showHand();
                               })));
}

/// Beside the words "tap to continue": further away it would point at a button.
void BC_Guide_Pop::showHand() {
    constexpr Vec2 kBesideWords{108, -4};
    Node& hand = nodeAt(*_step, "other.img_tap");
    const Node& words = nodeAt(tip(), "speak_node.label_continue");
    // Hand and words have different parents, so the place goes through world coordinates. It is
    // read after the pop-in, when the bubble's scale is 1 again.
    hand.setPosition(getNodePos(hand.parent(), getWorldPos(&words)) + kBesideWords);
    hand.setVisible(true);
}

// ---- Step 1 ----

void BC_Guide_Pop::showMissionGuideNode() {
    // The scroll view returns to the dialog before the next step lifts its cards.
    beginStep(1, [this](Vec2) {
        razodod().setLocalGuideIndex(1);
        _overlay.putAllBack();
        showGuideByStep();
    });
    const Handle<ScrollView> view = _dialog->getRewardScrollView();
    if (!view) return guideFinish();
    _overlay.lift(view.get());
    const BCRewardOffsetData track = _dialog->getRewardTableViewOffsetData();
    // The travel begins at the opposite end: portrait runs from minOffset towards 0, landscape
    // from 0 towards minOffset.
    view->setOffset({0, _isPortrait ? track.minOffset : 0});

    const auto travel = [=, this] {
        if (!view) return guideFinish();
        view->setOffset(endOfTrack(track, _isPortrait), 2);
    };
    // The wait of 2.3 seconds outlasts the scroll of 2, so the bubble points at a track at rest.
    run(action::sequence(action::wait(1), action::call(travel), action::wait(2.3f),
                         action::call([=, this] { pointAtTrack(track); })));
}

void BC_Guide_Pop::pointAtTrack(const BCRewardOffsetData& track) {
    if (!_dialog) return guideFinish();
    const Node* target = _isPortrait ? _dialog->getMainDialogRewardNode() : _dialog->getLastRewardItemNode();
    // In portrait, a view of 600 by 800 gives an offset of (-200, 400). Without a target in the
    // scene the bubble keeps the place from its layout.
    const Vec2 offset = _isPortrait ? Vec2{100 - track.view.width / 2, track.view.height / 2}
                                    : Vec2{playerReads(LANGUAGE::CHINESE) ? -300.f : -220.f, 230};
    if (target && target->inScene()) tip().setPosition(_step->localPoint(getWorldPos(target)) + offset);
    showTipNode();
}

// ---- Step 2 ----

void BC_Guide_Pop::showMissionStandardNode() {
    // Collecting comes first, since guideFinish removes this node and its list of cards.
    beginStep(2, [this](Vec2 at) {
        collectTappedCard(at);
        guideFinish();
    });
    const std::vector<int> missions = guideCandidates();
    // The list jumps before the cards are fetched, because candidates without a card at that
    // moment are left out.
    _dialog->showMissionJumpTo(missions.front(), false);

    for (const int index : missions)
        if (BCMissionCard* card = _dialog->getMissionItem(index)) _cards[index] = card;
    if (_cards.empty()) return guideFinish();
    for (const auto& [index, card] : _cards) _overlay.lift(card.get());
    // The map is ordered by mission index, so with missions 7 and 4 lifted the bubble points at 4,
    // whatever their rows.
    pointAtCard(*_cards.begin()->second);
}

void BC_Guide_Pop::pointAtCard(const Node& card) {
    const Vec2 at = _step->localPoint(getWorldPos(&card));
    const bool isChinese = playerReads(LANGUAGE::CHINESE);
    // Portrait keeps the bubble's x and follows only the card's height: y 200 gives 285 in Chinese
    // and 310 otherwise.
    if (_isPortrait)
        tip().setPosition({tip().position().x, at.y + (isChinese ? 85 : 110)});
    else
        tip().setPosition(at + Vec2{playerReads(LANGUAGE::ENGLISH) ? -100.f : -70.f, isChinese ? 180.f : 215.f});
    showTipNode();
}

void BC_Guide_Pop::collectTappedCard(Vec2 at) {
    if (!_dialog) return;
    _dialog->setIsShowRewardPos(true);
    // The cards go back into the list before the jump below scrolls it.
    _overlay.putAllBack();
    for (const auto& [index, card] : _cards) {
        const Node* button = card ? card->getCollectBtn() : nullptr;
        // A tap beside every visible collect button collects nothing, and the tutorial still ends.
        if (!button || !button->visible() || !hits(*button, at)) continue;
        _dialog->showMissionJumpTo(index, true);
        // The mission index is kept instead of the card, which the jump may reassign. The dialog
        // runs the wait, because this guide is removed right after the tap.
        const auto collect = [&dialog = *_dialog, mission = index] {
            if (BCMissionCard* shown = dialog.getMissionItem(mission)) shown->dealFinishMission();
        };
        return _dialog->run(action::sequence(action::wait(0.2f), action::call(collect)));
    }
}

}
