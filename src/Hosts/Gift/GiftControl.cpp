/*
 * Holds the server's gift list, turns it into inbox lines and sends the requests that collect
 * them. A list comes in through takeGiftList, which announces UPDATE_GIFTS; inboxLines then builds
 * the lines anew from _gifts, without those whose ids are in _collecting. Coins of push messages
 * take another path: _pushed asks for them, and onPushedCoins shows what the reply has paid.
 */
#include "src/Hosts/Gift/GiftControl.h"

#include "src/Common/GameScene.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/Gift/Inbox.h"
#include "src/Model/HeldCoins.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/Themes.h"
#include "src/Network/Requests.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

struct GiftKind {
    int type;
    std::string_view name;
    const char* text;
};

constexpr GiftKind kGiftKinds[] = {{1, "prize", "INBOX.gift_prize"},
                                   {2, "lucky_winner", "INBOX.gift_tickets"},
                                   {3, "blast", "INBOX.gift_blast"},
                                   {4, "coin_rush", "INBOX.gift_coin_rush"},
                                   {5, "free_games", "INBOX.gift_free_games"}};

/// What owes him something besides activities, by the gift's `source`.
struct Debtor {
    std::string_view source;
    const char *name, *motif;
};
constexpr Debtor kDebtors[] = {{"razodod", "LOBBY.footer_razodod", "mission"},
                               {"challenge", "LOBBY.footer_activity_b", "trophy"},
                               {"ad_wheel", "LOBBY.footer_ad_reward", "gift"},
                               {"daily_share", "LOBBY.footer_share", "letter"}};

// Replaces the general text from inboxLines with the name of whatever owes the gift. The source is
// checked after the activity, so it wins when both match; a gift that matches neither keeps its
// text.
void nameDebtor(PlainLine& line, const Value& gift) {
    if (const auto* activity = ActivityRegistry::getInstance().findById(static_cast<int>(gift["activity"].asInt()))) {
        line.text = plain::words(activity->title());
        line.look = activity->look;
    }
    for (const Debtor& debtor : kDebtors) {
        if (gift["source"].text() != debtor.source) continue;
        line.text = {debtor.name};
        line.look = ActivityLook{.motif = debtor.motif};
    }
}

/// Null for a type that this build does not know.
const GiftKind* kindOfGift(const Value& type) {
    // find gives the end of the table for an unlisted type such as 9. That has to become null
    // here, because the end must not be read.
    const auto* kind = std::ranges::find(kGiftKinds, type.asInt(), &GiftKind::type);
    return kind == std::end(kGiftKinds) ? nullptr : kind;
}

}

// ---- The inbox ----

void GiftControl::getGiftList(int) {
    // While no list has come since the start or a reset, _gifts is empty and nothing is sent.
    // refreshGiftList ends here too, whatever its force flag says.
    if (_gifts) potp().send("get_gift_list", Value::map(), true);
}

void GiftControl::takeGiftList(const Value& reply) {
    // A reply without a list leaves the held gifts alone, while an empty list replaces them and so
    // clears their lines.
    if (!reply["gift_list"].isList()) return;
    _gifts = reply["gift_list"];
    EventCenter::getInstance().pushEvent(EVENTNAMES::INBOX::UPDATE_GIFTS);
}

std::vector<PlainLine> GiftControl::inboxLines() const {
    std::vector<PlainLine> lines;
    for (const Value& gift : _gifts.items()) {
        const GiftKind* kind = kindOfGift(gift["gift_type"]);
        if (!kind) continue;
        // A prize on its way is left out, so its button cannot be tapped a second time before the
        // answer.
        if (_collecting.contains(gift["gift_id"].asText())) continue;
        // Both calls keep their own id, since they run long after this loop, when a newer list may
        // have replaced _gifts.
        const auto collect = [id = gift["gift_id"]] { collectGift(id); };
        const auto collectAndStay = [id = gift["gift_id"]] { GiftControl::getInstance().collectAndStay(id); };
        std::vector<Value> words{gift["count"].asInt(1)};
        if (gift.has("theme")) words.emplace_back(themeRow(smallNumber(gift["theme"])).name);
        PlainLine line{
            .text = {kind->text, std::move(words)},
            .prize = gift["prize"],
            .button = kind->name == "prize" ? plain::collect(collectAndStay) : plain::collect(collect).closing()};
        nameDebtor(line, gift);
        lines.push_back(std::move(line));
    }
    return lines;
}

void GiftControl::refreshLobbyFooterCount() { inbox().refresh(); }

bool GiftControl::isGiftTypeById(const Value& kind, const Value& type) const {
    const GiftKind* found = kindOfGift(type);
    return found && found->name == kind.text();
}

void GiftControl::collectGift(const Value& gift_id) {
    potp().send("collect_gift_coin", Value::map({{"gift_id", gift_id}}), true);
}

/// What is only paid leaves the list open for the next one. Its line comes back only when it could not be collected.
void GiftControl::collectAndStay(const Value& gift_id) {
    const auto announce = [] { EventCenter::getInstance().pushEvent(EVENTNAMES::INBOX::UPDATE_GIFTS); };
    // The id goes in before announce() at the end, because the lines rebuilt on UPDATE_GIFTS must
    // already find it here.
    _collecting.insert(gift_id.asText());
    sendRequest("collect_gift_coin", Value::map({{"gift_id", gift_id}}), {.resend = true},
                [this, announce, id = gift_id.asText()](const Answer& answer) {
                    // Erased before announce(), or the line of a failed request would still be
                    // left out of the rebuilt list.
                    _collecting.erase(id);
                    if (!answer) announce();
                });
    announce();
}

/// Free games wait in their slot. Who has gone on to another one meanwhile stays there.
void GiftControl::onGiftCollected(const Value& reply) {
    // A theme of 0 leads nowhere, and a player who has left the lobby is not pulled out of his
    // game.
    const int themeId = smallNumber(reply["inbox_fs_theme"]);
    if (themeId && isInLobby()) LobbyThemeControl::getInstance().clickLobbyTheme(themeId, "inbox");
}

// ---- Push messages ----

void GiftControl::collectBroadcastCoins(const Value& pair) { _pushed.claim("collect_broadcast_coins", pair); }

void GiftControl::collectRecallCoins(const Value& pair) { _pushed.claim("get_send_msg_coins", pair); }

// Answers both push commands. The win goes into the popup twice: as the number to show, and as
// HeldCoins, which the dialog lets fly when it pays. A win of 0 opens nothing.
void GiftControl::onPushedCoins(const Value& reply) {
    const double coins = amount(reply["win"]);
    if (coins <= 0) return;
    const Value gift = Value::map({{"coins", coins}, {"vip_bonus", reply["vip_bonus"]}});
    popups().addDialogToPopupFront("broadcast", PopupData(gift).with(HeldCoins(coins)));
}

}
