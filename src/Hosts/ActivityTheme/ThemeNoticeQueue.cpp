/*
 * Lines up a slot's notices by rank and hangs them from the header one at a time. A push inserts
 * the record and runs checkThemeATip(), the gate that either waits for the header's turn or lets
 * showThemeATip() take the head. Both ways start the same watch in each frame; its id in _turn
 * marks the queue as busy, and its end runs the gate again.
 */
#include "src/Hosts/ActivityTheme/ThemeNoticeQueue.h"

#include "src/Common/Rooms.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/ThemeATip.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view kRankedSources[] = {"stamp_pack", "stamp_card", "atw", "byd", "jp_notif", "gm_time_notif"};

/// Returns the package of the record's notice, or nothing when the notice is not for this slot.
std::optional<Package> noticePackage(const ThemeATipRecord& record) {
    const Package jackpots{DOWNLOAD_TYPE::SYSTEM, "jackpotnotification"};
    if (record.from == "jp_notif") return jackpots;
    if (record.from == "gm_time_notif") {
        // A notice about the slot the player is already in is pointless, so it gets no package and
        // is dropped.
        if (record.show["tid"].asInt() == getNormalThemeId(sidebar().getThemeId())) return {};
        return jackpots;
    }
    if (record.from != "theme_ad_tip") return Package{DOWNLOAD_TYPE::SYSTEM, "theme_a_tip"};
    // With themeGmAdTip() set, only a record that carries "from_game_master" gets through.
    if (!sidebar().themeGmAdTip()) return Package{DOWNLOAD_TYPE::THEMEPUBLIC, "theme_ad_tip"};
    if (!record.show.has("from_game_master")) return {};
    return Package{DOWNLOAD_TYPE::THEMEPUBLIC, "theme_ad_gm_tip"};
}

Own<Node> makeNotice(const ThemeATipRecord& record) {
    if (record.cls) return record.cls(record.show);
    const auto& header = HeaderFooterControl::getInstance();
    if (header.hasHeaderTip(record.from)) return header.createSrcObject(record.from, record.show);
    return std::make_unique<ThemeATip>(record.show);
}

}

int ThemeNoticeQueue::getThemeATipOrder(std::string_view from) {
    const auto found = std::ranges::find(kRankedSources, from);
    return found == std::end(kRankedSources) ? 0 : static_cast<int>(found - kRankedSources) + 1;
}

void ThemeNoticeQueue::pushThemeATipData(ThemeATipRecord record) {
    if (!record.from.empty()) {
        const int order = getThemeATipOrder(record.from);
        // Inserting before the first higher order keeps equal ones in order of arrival: a
        // "stamp_card" (2) pushed onto orders 0, 2, 4 lands between 2 and 4.
        const auto comesLater = [order](const ThemeATipRecord& each) { return getThemeATipOrder(each.from) > order; };
        _waiting.insert(std::ranges::find_if(_waiting, comesLater), std::move(record));
    }
    checkThemeATip();
}

void ThemeNoticeQueue::checkThemeATip() {
    const auto& header = HeaderFooterControl::getInstance();
    if (_turn || _banned || _waiting.empty() || !header.getIsHeaderShow()) return;
    // With no notice of its own on show, the watch ends at its next run and checks again, so the
    // queue polls until the header is free.
    if (!header.isTipTurnFree()) return watchTurn();
    showThemeATip();
}

void ThemeNoticeQueue::resetThemeATipData() {
    _waiting.clear();
    // A notice that already hangs is left in place; only the watch on it stops.
    app().scheduler().cancel(std::exchange(_turn, 0));
}

// After a dropped record the next one waits for a push or a check.
void ThemeNoticeQueue::showThemeATip() {
    // The record leaves the queue before it is tested, so one whose package isn't downloaded yet
    // is lost and can't block those behind it.
    const ThemeATipRecord record = std::move(_waiting.front());
    _waiting.pop_front();
    const auto package = noticePackage(record);
    if (!record.show || !package || downloads().needDownload(*package)) return;
    Own<Node> made = makeNotice(record);
    if (!made) return;

    auto& header = HeaderFooterControl::getInstance();
    Node& notice = header.hangTip(std::move(made));
    // Handle and watch are set before the notice starts, so that one which finishes at once still
    // frees the turn.
    _shown = &notice;
    watchTurn();
    if (auto* moving = dynamic_cast<ThemeNotice*>(&notice))
        moving->show({moving, [moving] { moving->removeFromParent(); }, "slot's notice"});
    else
        header.slideTip(notice);
}

void ThemeNoticeQueue::watchTurn() {
    _turn = app().scheduler().every(this, 0, [this] {
        if (_shown) return;
        // The id must be cleared first, because checkThemeATip() returns at once while it is set.
        app().scheduler().cancel(std::exchange(_turn, 0));
        checkThemeATip();
    });
}

}
