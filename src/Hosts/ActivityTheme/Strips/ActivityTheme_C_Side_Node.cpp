/*
 * Shows small activity icons in a strip that grows upward and slides out sideways with the
 * sidebar. updateActivityC() passes the configured entries to the SideIconHolder and lays out
 * those it shows; show(), the holder's callback and several events lead there. The icons hang
 * under one slider node, so sliding moves them together without a new layout. The slider's target
 * comes from anchorPos(), which in landscape includes the shift that tournament events build up.
 */
#include "src/Hosts/ActivityTheme/Strips/ActivityTheme_C_Side_Node.h"

#include "engine/scene/Action.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/Native.h"
#include "src/Common/PageIds.h"
#include "src/Common/Rooms.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"
#include "src/Hosts/ActivityTheme/SideIconList.h"
#include "src/Hosts/ActivityTheme/SidebarEvents.h"
#include "src/Hosts/ActivityTheme/Strips/SideIconHolder.h"
#include "src/Include/Screen.h"
#include "src/UI/Adapt.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

namespace side_strip {

constexpr Size kTouchBox{70, 70};
constexpr float kPitch = 110, kAway = 500, kSlideSeconds = 0.3f;
constexpr int kThemeWithTallFooter = 336;
constexpr float kSpinButtonRise = 28;  // how far the landscape spin button stands out of the footer

bool isThanksgivingBar(const SideIconHolder::Shown& icon) {
    return icon.entry->name.starts_with("thanksgiving_theme_");
}

/// Two columns move out into the spare width of a long screen.
float columnShift() { return std::clamp((FRAME_WIDTH() - DESIGN_WIDTH) / 2 - (isNotch() ? 60 : 0), 0.0f, 50.0f); }

// Landscape uses two columns from the fourth icon on. With 5 icons the scale is 0.7 and a row is
// 77 high: the icons at index 0 and 1 share y 137, the next two stand at 214 and the fifth alone
// at 291, before any lift.
void layOut(const std::vector<SideIconHolder::Shown>& icons, bool isPortrait) {
    const bool twoColumns = !isPortrait && icons.size() > 3;
    const float landscapeScale = twoColumns ? 0.7f : 0.9f;
    const float scale = isPortrait ? 0.8f : landscapeScale;
    // One such bar among the icons raises all the others by 30, while the bar itself keeps its
    // height.
    const float lift = SHRINKSCALE_H() >= 1 && std::ranges::any_of(icons, isThanksgivingBar) ? 30 : 0;
    for (size_t index = 0; index < icons.size(); ++index) {
        const auto& icon = icons[index];
        const float rise = static_cast<float>((twoColumns ? index / 2 : index) + 1) * kPitch * scale;
        Vec2 position{-70 * scale, rise + 45};
        // The shift is half of the spare width, less 60 with a notch, held between 0 and 50: 90
        // spare on each side gives 30 with a notch and 50 without.
        if (twoColumns) position = {(index % 2 == 0 ? -45 : -125) + columnShift(), rise + 60};
        if (!isThanksgivingBar(icon)) position.y += lift;
        icon.node->setPosition(position);
        icon.node->setScale(icon.entry->initScale * scale);
        icon.node->setZOrder(icon.entry->initZorder);
    }
}

}

}

ActivityTheme_C_Side_Node::ActivityTheme_C_Side_Node(bool isPortrait) : _isPortrait(isPortrait) {
    setName("activity_c_side");
    _slider = libUI::createNode(*this, {anchorPos()});
    _slider->setNoStep(true);
    _icons = _slider->addChild(std::make_unique<SideIconHolder>([this](bool timed) { refresh(timed); }));
    listenEvent();
    listenTouch();
}

void ActivityTheme_C_Side_Node::listenEvent() {
    namespace events = EVENTNAMES::ACTIVITY_THEME;
    followSidebarSlides(*this, [this](bool away, bool quiet) { slide(away, quiet); });
    observeEvent(*this, events::C_SHOW_TIP, [this](const Value& request) { updateTipShow(request); });
    observeEvent(*this, EVENTNAMES::ADVERTISE::UP_TO_COUNT_LIMIT, [this] { updateActivityC(); });
    // The anchor depends on the screen's measures, so it is worked out again. Passing `_isHiding`
    // keeps a strip that is away where it is.
    observeEvent(*this, events::UPDATE_MOVE_BORDER, [this] {
        slide(_isHiding, true);
        updateActivityC();
    });
    // Portrait needs none of these, as its anchor leaves out the tournament shift.
    if (_isPortrait) return;
    observeEvent(*this, events::WT_SIDE_EXPAND_QUIET, [this] { foldTournament(false, true); });
    observeEvent(*this, events::WT_SIDE_FOLD_QUIET, [this] { foldTournament(true, true); });
    observeEvent(*this, events::WT_SIDE_EXPAND_ACTION, [this] { foldTournament(false, false); });
    observeEvent(*this, events::WT_SIDE_FOLD_ACTION, [this] { foldTournament(true, false); });
    // These shifts are relative and add up, so a show has to be matched by one hide to bring the
    // strip back to its old place.
    observeEvent(*this, events::WT_SIDE_SHOW, [this] { makeRoomForTournament(-40, true); });
    observeEvent(*this, events::WT_SIDE_HIDE, [this] { makeRoomForTournament(40, true); });
}

void ActivityTheme_C_Side_Node::listenTouch() {
    const auto iconAt = [this](const Touch& touch) { return _icons->iconAt(touch.at, side_strip::kTouchBox); };
    const auto began = [this, iconAt](const Touch& touch) {
        _touchArea = iconAt(touch);
        // A touch that begins beside the icons is not claimed.
        return !_touchArea.empty();
    };
    const auto ended = [this, iconAt](const Touch& touch) {
        // Counts as a tap only if the finger lifts over the icon on which it began.
        if (iconAt(touch) == _touchArea) _icons->tap(_touchArea, PID::theme_c_activity_h);
    };
    addTouchListener(*libUI::createNode(*this, {.z = 10000}), {.began = began, .ended = ended, .swallow = false});
}

void ActivityTheme_C_Side_Node::hide() {
    _icons->cancelEvent();
    EventCenter::getInstance().removeObject(this);
}

Node* ActivityTheme_C_Side_Node::getCNodeByName(std::string_view name) const { return _icons->icon(name); }

// ---- Icons ----

void ActivityTheme_C_Side_Node::refresh(bool timed) {
    updateActivityC();
    // These two stand in the list, but leave by this timer.
    if (timed)
        for (const std::string_view name : {"cash_back", "spin_reward"}) refreshThemeIcons(name);
}

void ActivityTheme_C_Side_Node::updateActivityC() {
    std::vector<const SideIconEntry*> entries;
    for (const SideIconEntry& entry : ActivityThemeConfig::getInstance().getCList()) entries.push_back(&entry);
    const auto shown = _icons->showEnabled(entries, true);
    side_strip::layOut(shown, _isPortrait);
    // Runs after the layout, so the entries already have their place and scale when they are told.
    for (const auto& icon : shown)
        if (auto* entry = dynamic_cast<ActivityThemeEntryNode*>(icon.node)) entry->onShow();
    UserGuideControl::getInstance().showMoreGamesNode(false);
}

void ActivityTheme_C_Side_Node::updateTipShow(const Value& request) {
    // Gives null for an unlisted icon as well as for one that is not an entry node; the request is
    // then dropped.
    auto* entry = dynamic_cast<ActivityThemeEntryNode*>(_icons->icon(request["activityName"].text()));
    if (entry) entry->updateTipShow(askedTipShow(request), request.has("quiet"));
}

// ---- Where it stands ----

Vec2 ActivityTheme_C_Side_Node::anchorPos() const {
    const float lift = getNormalThemeId(sidebar().getThemeId()) == side_strip::kThemeWithTallFooter ? 50 : 0;
    if (_isPortrait) return {DESIGN_HEIGHT / 2, 100 + lift};
    // The edge goes only half as far as the header and footer rate: a rate of 0.8 puts it at 0.9
    // of half the design width.
    const float rightEdge = DESIGN_WIDTH / 2 * (HEADER_FOOTER_RATE_H() + 1) / 2;
    return {rightEdge + _tournamentShift, 10 + side_strip::kSpinButtonRise + lift};
}

void ActivityTheme_C_Side_Node::slide(bool away, bool quiet) {
    // Kept for makeRoomForTournament() and the border event, which need to know the side even
    // after the slide has ended.
    _isHiding = away;
    const Vec2 to = anchorPos() + Vec2{away ? side_strip::kAway : 0, 0};
    _slider->stopActions();
    if (quiet)
        _slider->setPosition(to);
    else
        _slider->run(action::moveTo(side_strip::kSlideSeconds, to));
}

void ActivityTheme_C_Side_Node::makeRoomForTournament(float shift, bool quiet) {
    // Added even while the strip is away, so that the next slide in ends at the right place.
    _tournamentShift += shift;
    if (_isHiding) return;
    if (quiet) return slide(false, true);
    _slider->stopActions();
    _slider->run(action::moveTo(side_strip::kSlideSeconds, anchorPos()).eased(ease::sineOut()));
}

void ActivityTheme_C_Side_Node::foldTournament(bool folded, bool quiet) {
    // Acts only when the state changes, so repeated events do not add up. The strip starts as
    // folded: a first fold does nothing, a first unfold moves it 120 to the left, and the next
    // fold takes that back.
    if (std::exchange(_isWTSideFolding, folded) != folded) makeRoomForTournament(folded ? 120 : -120, quiet);
}

}
