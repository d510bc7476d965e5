#include "src/Controllers/ScreenRefresh.h"

#include "engine/base/Guard.h"
#include "engine/scene/Input.h"
#include "src/Event/EventCenter.h"
#include "src/Network/Socket.h"

#include <algorithm>
#include <span>

namespace ravo {

namespace {

/// A slot tells its features itself what a spin has changed, when the reels have stopped. Meters show the jackpots.
constexpr std::string_view kPlayCommands[] = {ENTER_THEME, BATCH_SPIN, COLLECT_COINS, JACKPOT_DATA};
/// They differ each time, and meters show them.
constexpr std::string_view kRunningBlocks[] = {"time", "coins", "chips", "chips_at", "daily_slot", "refresh_jackpot"};

/// What only one of them has is no contradiction: a spin also tells what it has won.
bool contradicts(const Value& later, const Value& record) {
    return std::ranges::any_of(later.fields(), [&record](const auto& field) {
        const auto& [name, value] = field;
        return !record[name].isNone() && record[name] != value;
    });
}

/// The later record, with the prizes that only the spin told of: they were booked, and are still to be shown.
Value withPrizesOf(const Value& record, Value later) {
    for (const auto& [name, value] : record.fields())
        if (later[name].isNone() && value.has("win")) later.set(name, value);
    return later;
}

bool isOneOf(std::string_view name, std::span<const std::string_view> names) {
    return std::ranges::find(names, name) != names.end();
}

}

void ScreenRefresh::load() {
    potp().setOnTaken([this](const Reply& reply) { takeReply(reply.cmd, reply.data); });
    EventCenter::getInstance().registerEvent(EVENTNAMES::ACTIVITY_C::DOWNLOAD_SUCCESS, "ScreenRefresh",
                                             [this] { markAll(); });
}

void ScreenRefresh::mark(ScreenPart part) {
    if (_marked.empty()) refreshInNextFrame();
    _marked.insert(part);
}

void ScreenRefresh::markAll() {
    for (const auto& [part, build] : _builders) mark(part);
}

void ScreenRefresh::takeReply(std::string_view command, const Value& reply) {
    noteSinceSpin(command, reply);
    if (isOneOf(command, kPlayCommands)) return;
    if (command == LOGIN) _blocks.clear();
    bool isNews = false;
    for (const auto& [name, block] : reply.fields()) {
        if (isOneOf(name, kRunningBlocks)) continue;
        Value& known = _blocks[std::string(name)];
        if (known == block) continue;
        known = block;
        isNews = true;
    }
    if (isNews) markAll();
}

void ScreenRefresh::noteSinceSpin(std::string_view command, const Value& reply) {
    if (command == BATCH_SPIN || command == LOGIN) return _sinceSpin.clear();
    for (const auto& [name, record] : reply.fields())
        if (record.isMap()) _sinceSpin[std::string(name)] = record;
}

Value ScreenRefresh::withLaterNews(Value spinResult) const {
    for (const auto& [name, later] : _sinceSpin)
        if (contradicts(later, spinResult[name])) spinResult.set(name, withPrizesOf(spinResult[name], later));
    return spinResult;
}

Value ScreenRefresh::toldSinceSpin(std::string_view record) const {
    const auto found = _sinceSpin.find(record);
    return found == _sinceSpin.end() ? Value() : found->second;
}

void ScreenRefresh::refreshInNextFrame() {
    app().scheduler().once(0, [this] { refresh(); });
}

void ScreenRefresh::refresh() {
    // What the player's finger is on stays there until he lifts it: his tap would be lost.
    if (app().input().touching()) return refreshInNextFrame();
    std::set<ScreenPart> marked = std::exchange(_marked, {});
    if (marked.contains(ScreenPart::Footer)) marked.erase(ScreenPart::FooterBadges);  // new entries have theirs
    for (const ScreenPart part : marked)
        if (const auto build = _builders[part]) guard("screen refresh", build);
}

}
