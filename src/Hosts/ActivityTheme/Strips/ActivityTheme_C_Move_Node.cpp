/*
 * Runs a sliding bar of activity icons with a handle, two scroll arrows and one shared bubble.
 * updateItemList() is the hub: it orders the entries, lets the SideIconHolder show the enabled
 * ones, fits the bar to their number, scrolls back to the start and closes the bubble. Sidebar
 * events and touches on the handle both end in changeState(), which acts only on a real change. A
 * touch is sorted into an area when it begins, and the action follows when it ends. The bar starts
 * collapsed and without icons until show() is called.
 */
#include "src/Hosts/ActivityTheme/Strips/ActivityTheme_C_Move_Node.h"

#include "src/Common/PageIds.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"
#include "src/Hosts/ActivityTheme/BubbleMotion.h"
#include "src/Hosts/ActivityTheme/SidebarEvents.h"
#include "src/Hosts/ActivityTheme/Strips/SideIconHolder.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {

namespace top_bar {

constexpr float show_y = -177, hide_y = -107;
constexpr int item_view_count = 4;
constexpr Size kSlot{110, 90};
constexpr float item_scale = 0.7f;
constexpr float kSlideSeconds = 0.3f, kScrollSeconds = 0.5f;
constexpr float kTapTolerance = 20, kDragThatClosesTip = 30;
constexpr int kSlideAction = 1, kScrollAction = 2;
constexpr std::string_view kSlotActivities[] = {
    "game_master",   "ultimate_quest", "ultimate_quest_extend", "raffle_winner_new", "raffle_winner_new_extend",
    "mission_store", "mega77"};

bool isInCList(std::string_view name) { return std::ranges::count(kSlotActivities, name) > 0; }
std::string_view colorName() { return sidebar().getIsGoldTheme() ? "gold" : "purple"; }

/// `side` is -1 for the left arrow, 1 for the right one.
void placeArrow(Node& arrow, float side, float viewWidth) {
    const auto nudge = [](float way) { return action::moveBy(1, {way, 0}).eased(ease::inOut(2)); };
    // The old swing may have stopped anywhere, so the arrow is put back to its rest place first.
    // For a view 440 wide the right arrow rests at 227, swings in to 211 and returns; the two
    // moves cancel out, so it never drifts.
    arrow.stopActions();
    arrow.setPosition({side * (viewWidth / 2 + 7), arrow.position().y});
    arrow.run(action::forever(action::sequence(nudge(-16 * side), nudge(16 * side))));
}

bool isAround(Vec2 point, Vec2 middle, Size box) {
    // `box` is the full size around `middle`, and a point exactly on its edge is outside.
    return std::abs(point.x - middle.x) < box.width / 2 && std::abs(point.y - middle.y) < box.height / 2;
}

bool isOnHandle(Vec2 point, const Node& handle) {
    // The box is centred 25 below the handle's top edge and is 50 high, so it reaches from that
    // edge downward.
    return isAround(point, {handle.position().x, handle.boundingBox().top() - 25}, {100, 50});
}

bool isOnArrow(Vec2 point, const Node& arrow) { return arrow.visible() && isAround(point, arrow.position(), {80, 80}); }

}

}

ActivityTheme_C_Move_Node::ActivityTheme_C_Move_Node(bool isPortrait) : _isPortrait(isPortrait) {
    setName("activity_c_move");
    if (Node* built = libUI::createCsbNode(*this, sidebar().getCsbPath("c_move_node"))) built->setNoStep(true);
    // part() looks up names below this node, so it has to be set before the first part() call.
    _bar = &nodeAt(*this, "item_node");
    _view = libUI::createContainer(part("item_view"), {0, 0, top_bar::kSlot.width, top_bar::kSlot.height});
    _view->setNoStep(true);
    _icons = _view->addChild(std::make_unique<SideIconHolder>([this](bool) { updateItemList(); }));
    // Scale 0 is the closed bubble and matches `_tipShows`, which starts as false.
    part("tip_node").setScale(0);
    listenEvent();
    listenTouch();
}

Node& ActivityTheme_C_Move_Node::part(std::string_view name) const { return nodeAt(*_bar, name); }

void ActivityTheme_C_Move_Node::listenEvent() {
    namespace events = EVENTNAMES::ACTIVITY_THEME;
    const auto follow = [this](bool touch, bool expanded, bool quiet) {
        enableTouch(touch);
        changeState(expanded, quiet);
    };
    observeEvent(*this, events::ALL_SHOW_QUIET, [follow] { follow(true, true, true); });
    observeEvent(*this, events::ALL_HIDE_QUIET, [follow] { follow(false, false, true); });
    observeEvent(*this, events::ALL_SHOW_ACTION, [this, follow] {
        // The remembered state is taken out and cleared, so it counts for one return only; without
        // one the bar opens. A bar that was collapsed when the sidebar slid away comes back
        // collapsed. An empty bar ignores the event and keeps its remembered state.
        if (item_show_count > 0) follow(true, std::exchange(_backShowState, {}).value_or(true), false);
    });
    observeEvent(*this, events::ALL_HIDE_ACTION, [this, follow] {
        // This has to be stored before follow(), which overwrites `_expanded`.
        _backShowState = _expanded;
        follow(false, false, false);
    });
    observeEvent(*this, EVENTNAMES::USER::LEVEL, [this] { updateItemList(); });
    observeEvent(*this, events::C_SHOW_TIP, [this](const Value& request) {
        updateTipShow(request["activityName"].text(), askedTipShow(request), request.has("quiet"));
    });
}

void ActivityTheme_C_Move_Node::show() {
    updateItemList();
    setPosition({position().x, 15});
    // On a repeated call the bar is already expanded and this does nothing; only the list and the
    // height are renewed.
    changeState(true, true);
}

void ActivityTheme_C_Move_Node::hide() {
    _icons->cancelEvent();
    EventCenter::getInstance().removeObject(this);
}

Node* ActivityTheme_C_Move_Node::getCNodeByName(std::string_view name) const { return _icons->icon(name); }

void ActivityTheme_C_Move_Node::changeState(bool expanded, bool quiet) {
    using namespace top_bar;
    namespace events = EVENTNAMES::ACTIVITY_THEME;
    // Stores the new state and compares the old one in one step. A repeated request sends no event
    // and does not restart the slide.
    if (std::exchange(_expanded, expanded) == expanded) return;
    EventCenter::getInstance().pushEvent(expanded ? events::C_MOVE_SHOW : events::C_MOVE_HIDE, quiet);
    const Vec2 to{0, expanded ? show_y : hide_y};
    // Reads `_expanded` when it runs, not when the slide starts. In a loud change the handles swap
    // only after the bar has arrived.
    const auto switchHandles = [this] {
        part("hide_sp").setVisible(_expanded);
        part("show_sp").setVisible(!_expanded);
    };
    if (!quiet)
        return _bar->run(action::sequence(action::moveTo(kSlideSeconds, to), action::call(switchHandles)),
                         kSlideAction);
    // A slide still under way would otherwise pull the bar off the place set next.
    _bar->stopAction(kSlideAction);
    _bar->setPosition(to);
    switchHandles();
}

// ---- Icons ----

std::vector<const SideIconEntry*> ActivityTheme_C_Move_Node::dealCList(const std::vector<SideIconEntry>& list) {
    // With mega77, A, raffle_winner_new, B all enabled, `order` becomes A, B and `blockAt` 1, so
    // the result is A, mega77, raffle_winner_new, B. If no other entry is enabled, the block goes
    // to the front. The result points into `list`, which has to outlive it.
    std::vector<const SideIconEntry*> order, block;
    size_t blockAt = 0;
    for (const SideIconEntry& entry : list) {
        const bool enabled = entry.enable();
        const bool inBlock = enabled && top_bar::isInCList(entry.name);
        (inBlock ? block : order).push_back(&entry);
        // Taken after the push, so it is at least 1 once found, and 0 can mean that no such entry
        // has come yet.
        if (enabled && !inBlock && blockAt == 0) blockAt = order.size();
    }
    order.insert(order.begin() + static_cast<std::ptrdiff_t>(blockAt), block.begin(), block.end());
    return order;
}

void ActivityTheme_C_Move_Node::updateItemList() {
    using namespace top_bar;
    std::vector<const SideIconEntry*> order;
    // In landscape the order stays empty, which leads to the hidden bar below.
    if (_isPortrait) order = dealCList(ActivityThemeConfig::getInstance().getCList());
    item_show_count = 0;
    for (const auto& [entry, node] : _icons->showEnabled(order, false)) {
        node->setScale(entry->initScale_v.value_or(entry->initScale) * item_scale);
        // The count doubles as the slot number while the icons are placed: the third one stands
        // 220 to the right of the first.
        node->setPosition(kSlot.center() + Vec2{kSlot.width * static_cast<float>(item_show_count++), 0});
    }
    setVisible(item_show_count > 0);
    if (item_show_count == 0) {
        // enableTouch() clears `enableFlagCount`, so the flag is set after it. It notes that touch
        // was lost because the bar ran empty, not because the sidebar asked for it.
        enableTouch(false);
        enableFlagCount = true;
        return;
    }
    // Gives back only the touch that was lost to an empty bar. If a hide event came in between,
    // the flag is cleared and touch stays off.
    if (enableFlagCount) enableTouch(true);
    fitToIcons();
    scrollTo(0, true);
    closeTip();
}

void ActivityTheme_C_Move_Node::fitToIcons() {
    using namespace top_bar;
    // The ground picture and the width follow the number of slots in view: 2 icons give a picture
    // ending in 2 and a width of 220, 6 icons one ending in 4 and a width of 440.
    const int slots = std::min(item_show_count, item_view_count);
    const float width = kSlot.width * static_cast<float>(slots);
    const std::string ground = fmt::format("theme/ibgame_shu_icon_{}_{}", colorName(), slots);
    nodeAt<Sprite>(*_bar, "bg_sp").setImage("#" + sidebar().getImagePath(ground));
    _view->setSize({width, kSlot.height});
    _view->setPosition({-width / 2, -kSlot.height / 2});
    placeArrow(part("left_sp"), -1, width);
    placeArrow(part("right_sp"), 1, width);
}

int ActivityTheme_C_Move_Node::lastIndex() const { return std::max(0, item_show_count - top_bar::item_view_count); }

void ActivityTheme_C_Move_Node::scrollTo(int index, bool quiet) {
    using namespace top_bar;
    // The clamp lets callers pass one step beyond either end. With 6 icons the index runs from 0
    // to 2; with 4 or fewer it stays 0.
    item_index = std::clamp(index, 0, lastIndex());
    const Vec2 to{-kSlot.width * static_cast<float>(item_index), 0};
    _icons->stopAction(kScrollAction);
    if (quiet)
        _icons->setPosition(to);
    else
        _icons->run(action::moveTo(kScrollSeconds, to).eased(ease::inOut(3)), kScrollAction);
    // The arrows follow the target index at once, without waiting for the scroll to finish.
    part("left_sp").setVisible(item_index > 0);
    part("right_sp").setVisible(item_index < lastIndex());
}

void ActivityTheme_C_Move_Node::autoListScroll() {
    // Rounds to the nearest slot: an offset of -170 is 1.55 slots, so the list settles at index 2.
    scrollTo(static_cast<int>(std::floor(-_icons->position().x / top_bar::kSlot.width + 0.5f)), false);
}

// ---- The bubble ----

void ActivityTheme_C_Move_Node::updateTipShow(std::string_view activityName, std::optional<bool> show, bool quiet) {
    // An empty `show` never equals a bool, so it always passes. Whatever passes asks for the
    // opposite of the present state, which is why a plain flip is right.
    if (show == _tipShows) return;
    _tipShows = !_tipShows;
    if (_tipShows) updateTipNode(activityName);
    Node& tip = part("tip_node");
    // Also drops a running hold, whose closeTip() would otherwise close a bubble opened later.
    tip.stopActions();
    if (quiet)
        tip.setScale(_tipShows ? 1.0f : 0.0f);
    else if (_tipShows)
        tip.run(action::sequence(bubblePop(), action::wait(kBubbleHold), action::call([this] { closeTip(); })));
    else
        tip.run(bubbleFold());
}

void ActivityTheme_C_Move_Node::updateTipNode(std::string_view name) {
    Node& tip = part("tip_node");
    const Node* icon = _icons->icon(name);
    // The icon's place is converted into the bar's space, so the scroll offset is accounted for.
    // Without such an icon the bubble stands in the middle.
    tip.setPosition({icon ? _bar->localPoint(icon->worldPoint()).x : 0, tip.position().y});
    if (name == _tipName) {
        if (auto* content = dynamic_cast<ActivityThemeEntryNode*>(_tipContent.get())) content->updateNode();
        return;
    }
    // The name is noted even if it has no tip class; the bubble is then left without content.
    _tipName = name;
    libUI::removeNode(_tipContent.get());
    const auto& config = ActivityThemeConfig::getInstance();
    const auto make = config.getCTipClass(name);
    if (!make) return;
    part("tip_node.bg_sp").setScale(config.getCTipBgScale(name));
    _tipContent = part("tip_node.content_node").addChild(make(top_bar::colorName()));
}

// ---- Touches ----

void ActivityTheme_C_Move_Node::enableTouch(bool enable) {
    _touchEnable = enable;
    // An explicit choice overrides the note that touch should return when icons do.
    enableFlagCount = false;
}

void ActivityTheme_C_Move_Node::listenTouch() {
    const auto began = [this](const Touch& touch) {
        touchArea = _touchEnable ? getTouchArea(touch.at) : Area::none;
        _touchItem = getTouchItem(touch.at);
        return touchArea != Area::none;
    };
    // A cancelled drag may leave the list between two slots, so it still has to snap.
    const auto cancelled = [this](const Touch&) {
        if (touchArea == Area::view) autoListScroll();
    };
    addTouchListener(*libUI::createNode(*this, {.z = 10000}),
                     {.began = began,
                      .moved = [this](const Touch& touch) { touchMoved(touch); },
                      .ended = [this](const Touch& touch) { touchEnded(touch); },
                      .cancelled = cancelled,
                      .swallow = false});
}

ActivityTheme_C_Move_Node::Area ActivityTheme_C_Move_Node::getTouchArea(Vec2 world) const {
    using namespace top_bar;
    const Vec2 point = _bar->localPoint(world);
    if (!_expanded) return isOnHandle(point, part("show_sp")) ? Area::expand : Area::none;
    if (isOnHandle(point, part("hide_sp"))) return Area::collapse;
    // The arrows are tested before the view because their boxes overlap it: at rest an arrow's box
    // reaches 33 into the view.
    if (isOnArrow(point, part("left_sp"))) return Area::left;
    if (isOnArrow(point, part("right_sp"))) return Area::right;
    return isAround(point, part("item_view").position(), _view->size()) ? Area::view : Area::none;
}

std::string ActivityTheme_C_Move_Node::getTouchItem(Vec2 world) const { return _icons->iconAt(world, top_bar::kSlot); }

void ActivityTheme_C_Move_Node::touchMoved(const Touch& touch) {
    if (touchArea != Area::view) return;
    const float x = _icons->position().x + localPoint(touch.at).x - localPoint(touch.previous).x;
    // A scroll under way would work against the finger. The clamp then keeps the list between its
    // first and last index, for 6 icons from -220 to 0.
    _icons->stopAction(top_bar::kScrollAction);
    _icons->setPosition({std::clamp(x, -top_bar::kSlot.width * static_cast<float>(lastIndex()), 0.0f), 0});
    if (std::abs(touch.at.x - touch.start.x) > top_bar::kDragThatClosesTip) closeTip();
}

void ActivityTheme_C_Move_Node::touchEnded(const Touch& touch) {
    const Area area = std::exchange(touchArea, Area::none);
    if (area == Area::view) {
        constexpr float kBox = 2 * top_bar::kTapTolerance;
        // A tap ends on the icon it began on and less than 20 from its start on both axes. Since
        // the bubble closes only beyond 30, a sideways move of 25 is neither a tap nor a reason to
        // close it. This is worked out before the list snaps, which moves the icons.
        const bool isTap =
            getTouchItem(touch.at) == _touchItem && top_bar::isAround(touch.at, touch.start, {kBox, kBox});
        autoListScroll();
        if (isTap && _touchEnable) _icons->tap(_touchItem, PID::theme_c_activity_v);
        return;
    }
    // The finger has to lift in the area where it began; sliding off the handle or an arrow drops
    // the action.
    if (!_touchEnable || area != getTouchArea(touch.at)) return;
    if (area == Area::collapse || area == Area::expand)
        changeState(area == Area::expand, false);
    else
        scrollTo(item_index + (area == Area::left ? -1 : 1), false);
    closeTip();
}

}
