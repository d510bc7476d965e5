/*
 * Gathers what the registered sources offer into one popup and one footer entry. Nothing is kept
 * between calls: the page and the badge both ask the sources through lines(), so a source may be
 * added after load(). The UPDATE events refresh both of them.
 */
#include "src/Hosts/Gift/Inbox.h"

#include "engine/App.h"
#include "src/Controllers/Lobby/LobbyFooterControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/Ads/Interstitials.h"
#include "src/UI/PopupController.h"

namespace ravo {

/// None when the inbox has led to something else.
static void showAdvertisement() {
    if (popups().isFree()) interstitials().showInternalInLobby("INBOX", "Internal_INBOX");
}

PlainButton inboxButton(PlainCall go) { return plain::button("btn_go", {"COMMON_BUTTON.go"}, std::move(go)); }

void Inbox::load() {
    constexpr int kFooterId = 2;
    const std::vector<std::string> changes{std::string(EVENTNAMES::INBOX::UPDATE_SURVEY),
                                           std::string(EVENTNAMES::INBOX::UPDATE_COUPON),
                                           std::string(EVENTNAMES::INBOX::UPDATE_GIFTS)};
    // The same events redraw the page through refreshOn and the badge through the listeners below.
    // The advertisement goes through the scheduler instead of running inside onClose, so isFree()
    // is asked after the close and sees a popup that followed it.
    addPlainPopup({.key = "inbox",
                   .look = ActivityLook{"LOBBY.footer_inbox", "teal", "bubbles", "letter"},
                   .fill = [this](PlainPage& page) { fillPage(page); },
                   .refreshOn = changes,
                   .timeLeft = [] { return -1; },
                   .onOpen = [this] { onOpen(); },
                   .onClose = [] { app().scheduler().once(0, showAdvertisement); },
                   .extra = [this](ActivityBaseDialog&) { return makeNotice(); }});
    for (const std::string& event : changes)
        EventCenter::getInstance().registerEvent(event, "Inbox", [this] { refresh(); });
    // The badge counts lines, not sources: 3 lines from one and 2 from another show 5.
    LobbyFooterControl::getInstance().addEntry({.id = kFooterId,
                                                .key = "inbox",
                                                .open = [this] { show(); },
                                                .count = [this] { return static_cast<int>(lines().size()); }});
}

void Inbox::show() { popups().popupDialogDirectly("inbox", Value::map({{"delay", 0}})); }

void Inbox::refresh() { LobbyFooterControl::getInstance().refreshFooterIconState(); }

std::vector<PlainLine> Inbox::lines() const {
    std::vector<PlainLine> all;
    // Lines keep the order in which their sources were added. A source may leave its function
    // unset, as one with just a notice would.
    for (const InboxSource& source : _sources)
        if (source.lines) std::ranges::move(source.lines(), std::back_inserter(all));
    return all;
}

void Inbox::fillPage(PlainPage& page) const {
    page.lines = lines();
    if (page.lines.empty()) page.text = {"INBOX.empty"};
}

Own<Node> Inbox::makeNotice() const {
    constexpr float kWidth = 540;
    // The first source with a notice wins, and those after it are not asked.
    for (const InboxSource& source : _sources)
        if (Own<Node> notice = source.notice ? source.notice(kWidth) : nullptr) return notice;
    return nullptr;
}

// Lets sources fetch fresh data. The page is filled from what they hold already; the gifts' answer
// redraws it later through UPDATE_GIFTS.
void Inbox::onOpen() const {
    for (const InboxSource& source : _sources)
        if (source.opened) source.opened();
}

}
