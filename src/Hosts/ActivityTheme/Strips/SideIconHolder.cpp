/*
 * Creates side icons on demand and keeps them by name, so that a later refresh mostly toggles
 * their visibility. Events that may change an icon go from the constructor to the owner's
 * callback. showEnabled() decides which icons show and arms one timer that calls the same callback
 * with true. A touch is resolved by iconAt() to a name, which tap() then acts on.
 */
#include "src/Hosts/ActivityTheme/Strips/SideIconHolder.h"

#include "engine/scene/Action.h"
#include "src/Common/Reports.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr int kTimedRefresh = 3;  // the action's tag

}

std::optional<bool> askedTipShow(const Value& request) {
    // A `show` of false asks to hide, so it must stay distinct from a missing field.
    const Value& show = request["show"];
    return show.isNone() ? std::nullopt : std::optional(show.asBool());
}

SideIconHolder::SideIconHolder(std::function<void(bool timed)> refresh) : _refresh(std::move(refresh)) {
    setNoStep(true);
    auto& center = EventCenter::getInstance();
    for (const auto event : {EVENTNAMES::ACTIVITY_THEME::C_SIDE_UPDATE, EVENTNAMES::NEW_USER_FUND::UPDATE_ACTIVITY_SHOW,
                             EVENTNAMES::NEW_USER_FUND::NEW_USER_FUND_OVER})
        center.registerObjectEvent(
            event, [this] { _refresh(false); }, this);
    const auto onSetting = [this](const Value& key) {
        // The setting event covers other keys too, and only this one leads to a refresh.
        if (key.text() == "stampnotif") _refresh(false);
    };
    center.registerObjectEvent(EVENTNAMES::SETTING::UPDATE_STATUS, onSetting, this);
}

std::vector<SideIconHolder::Shown> SideIconHolder::showEnabled(const std::vector<const SideIconEntry*>& entries,
                                                               bool keep_side) {
    std::vector<Shown> shown;
    std::optional<double> next;
    for (const SideIconEntry* entry : entries) {
        const bool enabled = entry->enable();
        const bool shows = enabled && entry->keep_side == keep_side;
        Node* node = icon(entry->name);
        if (shows && !node) node = make(*entry);
        // The node is null here for a hidden entry that was never made, and for one whose class
        // gave nothing.
        libUI::setNodeVisible(node, shows);
        if (shows && node) shown.push_back({entry, node});
        // Disabled entries are asked as well, since their time may be the moment they come on.
        const auto time = entry->updateTime ? entry->updateTime(enabled) : std::nullopt;
        if (time && (!next || *time < *next)) next = time;
    }
    // The old timer goes even when no entry names a time, else it would fire for a state that has
    // passed.
    stopAction(kTimedRefresh);
    if (next) {
        // The earliest time plus one second: 12.5 gives a wait of 13.5, and an overdue -4 gives 1,
        // so a late entry can't cause a refresh in every frame.
        const auto seconds = static_cast<float>(std::max(*next, 0.0) + 1);
        run(action::sequence(action::wait(seconds), action::call([this] { _refresh(true); })), kTimedRefresh);
    }
    return shown;
}

Node* SideIconHolder::make(const SideIconEntry& entry) {
    Own<Node> made = entry.iconClass ? entry.iconClass() : nullptr;
    if (!made) return nullptr;
    libUI::removeNode(made->childByName("btn_icon"));  // taps come through the holder
    Node* node = addChild(std::move(made), entry.initZorder);
    _icons[entry.name] = node;
    return node;
}

Node* SideIconHolder::icon(std::string_view name) const {
    const auto found = _icons.find(name);
    return found == _icons.end() ? nullptr : found->second.get();
}

std::string SideIconHolder::iconAt(Vec2 world, Size box) const {
    for (const auto& [name, node] : _icons) {
        if (!node || !node->visible()) continue;
        // The box is centred on the icon and shrinks with it: at a width of 100 and a scale of
        // 0.8, a point less than 40 to either side hits. Where icons overlap, the first by name
        // wins.
        const Vec2 away = localPoint(world) - node->position();
        if (std::abs(away.x) < box.width * node->scale().x / 2 && std::abs(away.y) < box.height * node->scale().y / 2)
            return name;
    }
    return {};
}

void SideIconHolder::tap(const std::string& name, std::string_view pageId) {
    Node* node = icon(name);
    if (!node) return;
    // Lowering comes before raising, so that a second tap on the same icon leaves it at 1.
    if (_touchingItem) _touchingItem->setZOrder(0);
    _touchingItem = node;
    node->setZOrder(1);
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", pageId}, {"btn", name}, {"tid", sidebar().getThemeId()}}));
    if (auto* entry = dynamic_cast<ActivityThemeEntryNode*>(node)) entry->onTouchIcon();
}

void SideIconHolder::cancelEvent() {
    // A handle whose node has gone gives null, which the cast passes on, so that icon is skipped.
    for (const auto& [name, node] : _icons)
        if (auto* entry = dynamic_cast<ActivityThemeEntryNode*>(node.get())) entry->cancelEvent();
    EventCenter::getInstance().removeObject(this);
}

}
