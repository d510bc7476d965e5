/*
 * Joins the features' entries to the sidebar parts of the slot being played. The slot hands over
 * itself and then its footer, into which the parts are built, at once or after a download; onShow
 * and actionOnEnterTheme bring them to life, and onHide takes them away. Calls about entries go on
 * to the front part if it is the one with the list, and otherwise end without effect. Entering the
 * slot and being sent away are kept in flags, from which showParts brings later parts up to date.
 */
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"

#include "engine/base/SharedCallback.h"
#include "src/Common/GameScene.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr double kDeferredRefresh = 3;  // seconds

}

ActivityThemeController::ActivityThemeController() : FeatureController({DOWNLOAD_TYPE::SYSTEM, "activity_theme"}) {
    namespace events = EVENTNAMES::ACTIVITY_THEME;
    const auto on = [this](std::string_view event, EventCall call) {
        EventCenter::getInstance().registerEvent(event, "ActivityThemeController", std::move(call), this);
    };
    on(events::EXIT_THEME, [this] { _tips.onExitTheme(); });
    for (const auto event : {events::ALL_HIDE_ACTION, events::ALL_HIDE_QUIET}) on(event, [this] { _sentAway = true; });
    for (const auto event : {events::ALL_SHOW_ACTION, events::ALL_SHOW_QUIET}) on(event, [this] { _sentAway = false; });
}

// ---- The slot as host ----

void ActivityThemeController::setThemeController(SidebarSlot* ctl) {
    _themeCtl = ctl;
    // A new slot starts with its player not yet in and its sidebar in place, whatever the last
    // slot left; onHide does not reset these two.
    _entered = false;
    _sentAway = false;
}

SidebarSlot* ActivityThemeController::getThemeController() const { return _themeCtl.get(); }

bool ActivityThemeController::themeGmAdTip() const { return _themeCtl && _themeCtl->isMasterTheme(_themeId); }

void ActivityThemeController::configFooterNode(SidebarFooter& footer) {
    removeParts();
    _footerPortrait = footer.isPortrait;
    // With the package present the parts are only built here, and onShow shows them. A download
    // may end after onShow, so that build shows them itself.
    if (hasDownloaded()) return build(&footer, false);
    downloadResource([this, footer = Handle(&footer)] { build(footer, true); });
}

void ActivityThemeController::build(Handle<SidebarFooter> footer, bool showAtOnce) {
    if (!footer) return;
    // Clears once more, since another build may have filled the parts while the download ran.
    removeParts();
    _parts = buildSidebarParts(*footer, getFooterConfig());
    // Only the front part is tried as the list, so buildSidebarParts has to put it first.
    _bNode = _parts.empty() ? nullptr : dynamic_cast<SidebarBNode*>(_parts.front().get());
    if (showAtOnce) showParts();
}

void ActivityThemeController::onShow(Node& header, SidebarFooter& footer) {
    _header = &header;
    _footer = &footer;
    _tipRecords.startVisit();
    showParts();
}

void ActivityThemeController::showParts() {
    // Walks a copy, because show() runs feature code that may lead back to removeParts. The handle
    // is tested again before onEnterTheme, as show() may end the part.
    for (const auto& part : std::vector(_parts)) {
        if (part) part->show();
        if (part && _entered) part->onEnterTheme();
    }
    const SidebarSlot* slot = getThemeController();
    if (slot && slot->isSpinOrFeatureState())
        EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::MOVE_ENABLE, false);
    // New parts stand in their home place; this puts them aside without a motion.
    if (_sentAway) EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::ALL_HIDE_QUIET);
}

void ActivityThemeController::actionOnEnterTheme(int) {
    // Set before anything runs: a bubble that asks hasEntered() gets true, and parts that a late
    // download builds get their onEnterTheme from showParts.
    _entered = true;
    _tips.showThemeTipOnEnterTheme();  // the greeting goes before the bubble of the ball
    for (const auto& part : std::vector(_parts))
        if (part) part->onEnterTheme();
}

void ActivityThemeController::onHide() {
    // The parts go while header and footer are still set, so that their hide() can reach both.
    removeParts();
    _header = nullptr;
    _footer = nullptr;
}

void ActivityThemeController::removeParts() {
    // The list and the parts are forgotten before any hide() runs. Callbacks fired from there,
    // such as answers to waiting scrolls, find no sidebar, and a nested removeParts has nothing to
    // do. A part may end within its own hide(), hence the second test.
    _bNode = nullptr;
    for (const auto& part : std::exchange(_parts, {})) {
        if (part) part->hide();
        if (part) part->removeFromParent();
    }
}

// ---- Entries ----

void ActivityThemeController::addActivityBNodeToThemeFooter() {
    // The list part calls this from its own updateActivityB, so a refresh goes from here to the
    // part and back to the providers. A provider that wants another refresh must ask for the
    // deferred one; an immediate one would start the providers again from within.
    for (const auto& provider : _providers) guard("sidebar provider", provider);
}

void ActivityThemeController::updateActivityB(bool deferred) {
    if (deferred)
        return timers().addCallFunc(
            "update_activity_b", kDeferredRefresh, [this] { updateActivityB(); }, this);
    if (_bNode) _bNode->updateActivityB();
}

static void listEntries(const Node& node, std::vector<Handle<ActivityThemeEntryNode>>& entries) {
    for (const auto& child : node.children()) {
        if (auto* entry = dynamic_cast<ActivityThemeEntryNode*>(child.get())) entries.emplace_back(entry);
        listEntries(*child, entries);
    }
}

void ActivityThemeController::refresh() {
    if (!hasBNode()) return;
    updateActivityB();
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::C_SIDE_UPDATE);
    // The entries are collected before the first updateNode, which may add or remove nodes and so
    // upset a walk through the children. The providers have run by now, so their new entries are
    // included.
    std::vector<Handle<ActivityThemeEntryNode>> entries;
    for (const auto& part : _parts)
        if (part) listEntries(*part, entries);
    for (const auto& entry : entries)
        if (entry) guard("sidebar entry", [&] { entry->updateNode(); });
}

NodeHandle ActivityThemeController::addToBList(std::string_view id, Own<Node> entry) {
    const NodeHandle added = entry.get();
    if (_bNode && entry) _bNode->addToList(id, std::move(entry));
    // Destroys an entry that found no list before the handle goes back. A parameter may otherwise
    // live until the end of the caller's whole expression, where the handle would still look
    // alive.
    entry.reset();
    return added;
}

NodeHandle ActivityThemeController::addToBItem(std::string_view id, Own<Node> item, const SidebarItemBlock& block) {
    const NodeHandle added = item.get();
    if (_bNode && item) _bNode->addToItem(id, std::move(item), block);
    item.reset();
    return added;
}

void ActivityThemeController::removeFromBList(std::string_view id) {
    if (_bNode) _bNode->removeFromList(id);
}

void ActivityThemeController::removeFromBItem(std::string_view id) {
    if (_bNode) _bNode->removeFromItem(id);
}

void ActivityThemeController::addToBIcon(std::string_view id) {
    if (_bNode) _bNode->addToIcon(id);
}

void ActivityThemeController::removeFromBIcon(std::string_view id) {
    if (_bNode) _bNode->removeFromIcon(id);
}

void ActivityThemeController::removeFromB(std::string_view id) {
    if (_bNode) _bNode->removeAllById(id);
}

void ActivityThemeController::changeBShowType(BShowType type, std::string_view id, bool quiet) {
    if (_bNode) _bNode->changeShowType(type, id, quiet);
}

Node* ActivityThemeController::getThemeBNodeByName(std::string_view id) const {
    return _bNode ? _bNode->getBNodeByName(id) : nullptr;
}

Node* ActivityThemeController::getThemeCNodeByName(std::string_view name) const {
    for (const auto& part : _parts)
        if (Node* icon = part ? part->getCNodeByName(name) : nullptr) return icon;
    return getThemeBNodeByName(name);
}

Node* ActivityThemeController::getItemById(std::string_view id) const {
    return _bNode ? _bNode->getItemById(id) : nullptr;
}

std::optional<Vec2> ActivityThemeController::getBIconPos() const {
    return _bNode ? _bNode->getIconPos() : std::nullopt;
}

std::optional<BShowType> ActivityThemeController::getBShowType() const {
    return _bNode ? _bNode->getShowType() : std::nullopt;
}

bool ActivityThemeController::isBListShow(std::string_view id) const { return _bNode && _bNode->isListCellAtIndex(id); }

// ---- Scrolling ----

void ActivityThemeController::showBPosByID(std::string_view id, EntryShown done) {
    if (!_bNode) return done(false);
    _bNode->showListPosById(id, std::move(done));
}

void ActivityThemeController::scrollBNodeByName(std::string_view id, EntryShown done) {
    if (!_bNode) return done(false);
    _bNode->scrollBNodeByName(id, std::move(done));
}

void ActivityThemeController::scrollBNodeByNameWithCB(std::string_view id, EntryShown done) {
    if (!_bNode) return done(false);
    _bNode->scrollBNodeByNameWithCB(id, std::move(done));
}

void ActivityThemeController::closeDialogIntoBlist(std::string_view id, Dialog* dialog, Once<> callback) {
    if (!dialog || !systems().isInTheme()) {
        // A missing dialog drops the callback too, even inside a slot.
        callback.drop();
        closeDialog(dialog, popExitWin);
        return;
    }
    // The closure below is copied on its way to the scheduler, so the callback needs a holder that
    // the copies share.
    const SharedCallback closed(std::move(callback));
    const auto close = [this, id = std::string(id), dialog = Handle(dialog), closed](bool entryShows) {
        // Looked up by id only now, as the entry may have gone since the scroll was asked for; the
        // plain motion then serves.
        Node* entry = entryShows ? getThemeBNodeByName(id) : nullptr;
        // The player may leave the slot before the dialog has closed.
        closeDialog(dialog.get(), entry ? popExitEase : popExitWin,
                    {.callback = Once<>(scene(), [closed] { closed(); }), .targetNode = entry});
    };
    // The landscape list answers before it scrolls: aim when the entry stands in its place.
    scrollBNodeByNameWithCB(id, [this, close](bool entryShows) {
        app().scheduler().once(this, 0, [close, entryShows] { close(entryShows); });
    });
}

// ---- Skin and clicks ----

bool ActivityThemeController::getIsGoldTheme() const { return HeaderFooterControl::getInstance().getCurSkinIsLounge(); }

std::string ActivityThemeController::getSkinImage(std::string_view stem) {
    // The stem brings its own underscore: "sidebar_bg_" becomes "theme/sidebar_bg_lounge" or
    // "theme/sidebar_bg_normal". The sheet is loaded when the frame is not found, so callers need
    // not load it.
    const std::string frame = getImagePath("theme/" + std::string(stem) + (getIsGoldTheme() ? "lounge" : "normal"));
    if (!app().frames().find(frame)) app().frames().loadSheet(getPackPath("theme"));
    return "#" + frame;
}

void ActivityThemeController::addCommmonSidebarIconBg(Node& root) {
    if (Node* background = libUI::createSprite(root, getSkinImage("sidebar_iconbg_"), {{0, 1}, -1}))
        background->setName("sidebar_iconbg");
}

void ActivityThemeController::addCommmonSidebarIconTouch(Node& entry, Node& root, std::string_view key,
                                                         std::function<void()> touchFunc) {
    Button* button = libUI::createButton(root, {}, "commonpics/kong.png", {.z = 1, .scale = 11});
    if (!button) return;
    button->setName("btn_icon");
    // Lets the touch go on to the list beneath, so that a drag which begins on an icon can scroll
    // it. The handler therefore has to tell drags from clicks itself.
    button->setSwallow(false);
    button->setHandler([this, entry = NodeHandle(&entry), key = std::string(key), touchFunc = std::move(touchFunc)](
                           Button::Event event, const Touch& touch) {
        if (event != Button::Event::Ended || !entry || checkInterruptClickIcon(*entry, touch, key)) return;
        if (touchFunc) touchFunc();
    });
}

bool ActivityThemeController::checkInterruptClickIcon(const Node& entry, const Touch& release,
                                                      std::string_view id) const {
    return _bNode && _bNode->interruptsClick(entry, id, release);
}

}
