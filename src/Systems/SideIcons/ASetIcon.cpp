/*
 * Builds a sidebar icon that stands for several collections, and the bubble that slides out from
 * behind it with a button for each. A fixed table describes the collections through functions, so
 * the drawing code asks the table for playability, time and counts and has no branch for a single
 * collection. updateNode reads the table anew, refreshes the buttons, lays the visible ones side
 * by side and sets the countdown. The bubble's state decides which touches count: slide starts a
 * change and rest ends it. The geometry depends on the side the sidebar is on, so a change of side
 * lays everything out again.
 */
#include "src/Systems/SideIcons/ASetIcon.h"

#include "engine/scene/Action.h"
#include "src/Absent/AmazingStampController.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/IconTools.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Model/User.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwEntries.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/UI/libUI.h"

#include <vector>

namespace ravo {

// One row of the table below. It stands outside the unnamed namespace because the header declares
// it by name for the methods that take it. Plain function pointers are enough, since none of the
// rows' lambdas captures anything.
struct ASetFeature {
    const char *name, *picture;
    int (LobbyControl::*level)() const;
    bool (*canPlay)();
    double (*getComingTime)();
    int (*redCount)();
    void (*open)();
    bool opensUnplayable = false;  ///< once the level is reached
};

namespace {

namespace a_set {

auto& stamps() { return AmazingStampController::getInstance(); }
auto& city() { return BuildYourDreamController::getInstance(); }
Value from(const char* place) { return Value::map({{"from", place}}); }

// The order is that of the buttons, and it also decides whose time the icon shows. The rows live
// as long as the program, so button handlers may keep references to them.
const ASetFeature kFeatures[] = {
    {"nd_stamp", "cards", &LobbyControl::getStampLevel, [] { return stamps().canPlay(); },
     [] { return stamps().getComingTime(); }, [] { return stamps().getStampLobbyCount(); },
     [] { stamps().showStampsDialog(from("theme")); }},
    {"nd_byd", "chest", &LobbyControl::getLoungeLevel, [] { return city().canPlay(); },
     [] { return city().getComingTime(); }, [] { return city().getTotalChestCount(); },
     [] {
         if (city().hadDownloaded()) city().showBydDialog(from("theme_sidebar"));
     },
     true},
    {"nd_atw", "bag", &LobbyControl::getAtwLevel, [] { return atw().canPlay(); },
     [] { return atwModel().getComingTime(); }, [] { return atwEntries().getLobbyCount(); },
     [] { atwOpeners().showAtwDialog(from("theme_sidebar")); }},
};

namespace E = EVENTNAMES;
constexpr std::string_view kEvents[] = {
    E::STAMP::UPDATE_TIMER, E::STAMP::UPDATE_LOCK, E::STAMP::DOWNLOAD_FINISH, E::STAMP::UPDATE_RED,
    E::BYD::UPDATE_TIMER,   E::BYD::UPDATE_LOCK,   E::BYD::DOWNLOAD_FINISH,   E::BYD::UPDATE_RED,
    E::ATW::UPDATE_TIMER,   E::ATW::UPDATE_LOCK,   E::ATW::DOWNLOAD_FINISH,   E::ATW::UPDATE_RED,
};

constexpr Size kPanel{366, 105};
constexpr float kEntryWidth = 100, kEntryMiddle = 54;
constexpr float kSlideTime = 0.2f;

// The brackets around the member access are needed, because a call binds tighter than .* does.
int unlockLevel(const ASetFeature& feature) { return (LobbyControl::getInstance().*feature.level)(); }

/// It can be played, or is announced. The game may lack the others.
bool isOffered(const ASetFeature& feature) { return feature.canPlay() || feature.getComingTime() > 0; }

/// The one whose time the icon shows.
const ASetFeature* firstWithTime() {
    for (const ASetFeature& feature : kFeatures)
        if (feature.getComingTime() > 0) return &feature;
    return nullptr;
}

}

}

// A collection that is merely announced does not bring the icon, though it does get a button once
// the icon exists.
bool ActivityThemeIconASetNode::isDue() {
    for (const ASetFeature& feature : a_set::kFeatures)
        if (feature.canPlay()) return true;
    return false;
}

ActivityThemeIconASetNode::ActivityThemeIconASetNode()
    : ActivityThemeEntryNode("a_set_node", sidebar().getCsbPath("icon_a_set_node")), _total(&addCountNode()) {
    if (sidebar().getIsGoldTheme())
        updateSpriteWithFile(&at<Sprite>("time_node.time_bg"),
                             "#" + sidebar().getImagePath("theme/booster_time_frame_high"));
    // This has to come before the entries, because addEntry hangs its buttons into _content, which
    // is set here.
    buildBubble();
    for (const ASetFeature& feature : a_set::kFeatures) addEntry(feature);
    addTouch();
    // The listener does not swallow touches, so a release that closes the bubble is not taken away
    // from what lies below.
    addTouchListener(*this, {.began = [](const Touch&) { return true; },
                             .ended = [this](const Touch& touch) { onRelease(touch.at); },
                             .swallow = false});
    followSidebarSide(*this, [this](bool left) { onChangeSide(left); });
    for (const std::string_view event : a_set::kEvents) updateOn(event);
    ActivityThemeIconASetNode::updateNode();
}

/// The panel shows only what lies beside the icon, and the cut-out keeps the icon's round ground clear.
void ActivityThemeIconASetNode::buildBubble() {
    // Order -1 draws the bubble behind the icon.
    _panel = addChild(std::make_unique<ClipNode>(), -1);
    _panel->setName("panel_bubble");
    _panel->setSize(a_set::kPanel);
    _panel->setAnchor({0.5f, 0.5f});
    _cutOut = _panel->addChild(std::make_unique<ClipNode>());
    _cutOut->setStencil(Sprite::create(sidebar().getSkinImage("sidebar_iconbg_")));
    _cutOut->setInverted(true);
    _cutOut->setNoStep(true);
    // The layout's own node moves into the two nested clips. From here on it is reached through
    // _content, and the entries by name below it.
    _content = &at("action_node");
    _content->changeParent(*_cutOut);
}

// ---- Entries ----

void ActivityThemeIconASetNode::addEntry(const ASetFeature& feature) {
    Node* entry = libUI::createCsbNode(*_content, sidebar().getCsbPath("a_set_entry"));
    if (!entry) return;
    entry->setName(feature.name);
    // It stays hidden until updateEntry finds the collection offered.
    entry->setVisible(false);
    addPlainPicture(nodeAt(*entry, "picture"), feature.picture, 70);
    entry->addChild(std::make_unique<ActivityThemeCommonCountNode>());
    nodeAt<Label>(*entry, "lock_tip.level_label")
        .setText(LanguageText{"LOBBY.header_level", {a_set::unlockLevel(feature)}}.text());
    nodeAt(*entry, "lock_tip").setVisible(false);
    nodeAt<Button>(*entry, "btn_icon").setHandler([this, &feature](Button::Event event, const Touch&) {
        if (event == Button::Event::Ended) onTapEntry(feature);
    });
}

void ActivityThemeIconASetNode::updateNode() {
    int total = 0;
    for (const ASetFeature& feature : a_set::kFeatures) {
        updateEntry(feature);
        total += feature.redCount();
    }
    _total->updateCount(total);
    // This follows the updates of the entries, because the layout counts the visible ones.
    arrangeEntries();
    updateTimer();
}

void ActivityThemeIconASetNode::updateEntry(const ASetFeature& feature) {
    Node& entry = nodeAt(*_content, feature.name);
    if (a_set::isOffered(feature)) entry.setVisible(true);  // and it stays, locked, when its season ends
    dimNode(entry.item("picture"), !feature.canPlay());
    nodeAt(entry, "lobby_lock").setVisible(!feature.canPlay());
    if (auto* badge = entry.item<ActivityThemeCommonCountNode>("count")) badge->updateCount(feature.redCount());
    Node& time = nodeAt(entry, "time_node");
    time.setVisible(feature.getComingTime() > 0);
    libUI::configLanguageCountDownInfinite(time.item("time_label"), feature.getComingTime,
                                           [&time] { time.setVisible(false); });
}

/// They stand side by side from the icon on, and the bubble ends behind the last.
void ActivityThemeIconASetNode::arrangeEntries() {
    std::vector<Node*> entries;
    for (const ASetFeature& feature : a_set::kFeatures)
        if (Node& entry = nodeAt(*_content, feature.name); entry.visible()) entries.push_back(&entry);
    // Each hidden entry takes 100 off the bubble. With two of three visible it is 366 - 100 = 266
    // wide, and the entries stand at 105 and 205 when isLeft is set, otherwise at 165 and 265.
    // Either way the free space lies at the end away from the icon.
    const float missing = a_set::kEntryWidth * static_cast<float>(std::size(a_set::kFeatures) - entries.size());
    _bubbleWidth = a_set::kPanel.width - missing;
    float x = isLeft ? 105 : 65 + missing;
    for (Node* entry : entries) {
        entry->setPosition({x, a_set::kEntryMiddle});
        x += a_set::kEntryWidth;
    }
    Node& ground = nodeAt(*_content, "bubble_bg");
    ground.setSize({_bubbleWidth, ground.size().height});
    // The ground is placed by its middle: for a width of 266 that is 133, or 366 - 133 = 233 on
    // the other side.
    ground.setPosition({isLeft ? _bubbleWidth / 2 : a_set::kPanel.width - _bubbleWidth / 2, a_set::kEntryMiddle});
}

// The first collection with time left decides, and its time is shown only if it can be played.
// When that time is up the method runs again and moves on to the next one.
void ActivityThemeIconASetNode::updateTimer() {
    const ASetFeature* feature = a_set::firstWithTime();
    at("time_node").setVisible(feature && feature->canPlay());
    if (feature)
        libUI::configFooterCountDownLabelInTime(&at("time_node.time_label"), feature->getComingTime,
                                                [this] { updateTimer(); });
}

void ActivityThemeIconASetNode::onTapEntry(const ASetFeature& feature) {
    if (_bubble != Bubble::Open) return;
    const bool tooLow = User::getInstance().getLevel() < a_set::unlockLevel(feature);
    // A playable collection opens at any level. An unplayable one opens only if its row allows
    // that and the level is reached; if the level is the obstacle, the tap toggles the lock tip
    // instead.
    if (feature.canPlay() || (!tooLow && feature.opensUnplayable)) return feature.open();
    if (!tooLow) return;
    Node& tip = nodeAt(nodeAt(*_content, feature.name), "lock_tip");
    // Without this, a tip that is tapped away and back within three seconds would be hidden early
    // by the older wait.
    tip.stopActions();
    tip.setVisible(!tip.visible());
    if (tip.visible()) tip.run(action::sequence(action::wait(3), action::hide()));
}

// ---- The bubble ----

void ActivityThemeIconASetNode::onTouchIcon() {
    // Taps during a slide are dropped, so one slide is not turned round by a second tap on the
    // icon.
    if (_bubble == Bubble::Closed || _bubble == Bubble::Open) slide(_bubble == Bubble::Closed);
}

/// A touch that ends beside the bubble and the icon closes the bubble.
void ActivityThemeIconASetNode::onRelease(Vec2 world) {
    // In the panel's coordinates the area reaches 100 beyond the panel on the icon's side, which
    // leaves taps on the icon to onTouchIcon. A bubble 266 wide gives -100 to 266 when isLeft is
    // set, otherwise 100 to 466.
    const Rect own{isLeft ? -100.f : a_set::kPanel.width - _bubbleWidth, 0, _bubbleWidth + 100, a_set::kPanel.height};
    if (own.contains(_panel->localPoint(world))) return;
    if (_bubble == Bubble::Open || _bubble == Bubble::Opening) slide(false);
}

// Measured from the icon's middle, where _cutOut sits, 5 puts the content to the right of the icon
// and -371 to the left. One of the two lies inside the panel's clip and means open, the other lies
// outside it and means closed; they swap roles with the side.
Vec2 ActivityThemeIconASetNode::contentPlace(bool open) const { return {open == isLeft ? 5.f : -371.f, -54}; }

void ActivityThemeIconASetNode::slide(bool open) {
    _bubble = open ? Bubble::Opening : Bubble::Closing;
    _content->stopActions();
    // The panel was hidden by rest, so it has to be visible before the content moves.
    _panel->setVisible(true);
    Action move = action::moveTo(a_set::kSlideTime, contentPlace(open)).eased(open ? ease::sineOut() : ease::sineIn());
    _content->run(action::sequence(action::spawn(std::move(move), action::fadeTo(a_set::kSlideTime, open ? 255 : 0)),
                                   action::call([this, open] { rest(open); })));
}

// Sets an end state at once, from whatever state came before. Stopping the actions matters when a
// slide is cut short, because its last step would otherwise call rest later with the old goal.
void ActivityThemeIconASetNode::rest(bool open) {
    _bubble = open ? Bubble::Open : Bubble::Closed;
    _content->stopActions();
    _content->setPosition(contentPlace(open));
    _content->setOpacity(open ? 255 : 0);
    _panel->setVisible(open);
}

/// A slide that is under way is brought to its end.
void ActivityThemeIconASetNode::onChangeSide(bool left) {
    isLeft = left;
    // The panel's middle lies 188 from the icon and half its width is 183, which leaves a gap of
    // 5. The cut-out's offset undoes this, 188 - 183 - 5 = 0, so the hole falls on the icon's
    // middle.
    _panel->setPosition({left ? 188.f : -188.f, 0});
    _cutOut->setPosition({left ? -5.f : 371.f, 54});
    nodeAt(*_content, "bubble_bg").setScale({left ? 1.f : -1.f, 1});
    arrangeEntries();
    // An opening bubble ends open and a closing one closed. This needs the new isLeft, because
    // contentPlace reads it.
    rest(_bubble == Bubble::Open || _bubble == Bubble::Opening);
}

}
