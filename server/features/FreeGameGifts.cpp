// Each fifth level brings free games: a gift in the inbox, played when the player comes into the slot.
// The record "free_game_gift": {theme, count, taken}. docs/protocol/gifts.md.

#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/features/inbox/InboxGifts.h"
#include "server/slots/Round.h"

namespace ravo::server {

namespace {

constexpr const char* kFreeGameGift = "free_game_gift";
constexpr int kSlotWithFreeGames = 102, kGiftedGames = 5, kEachLevels = 5;

/// Those that were not played yet stay in it.
void giftForLevel(Request& request, const Spin&, Value& result) {
    for (const Value& reached : result["levelup"].items()) {
        if (reached["level"].asInt() % kEachLevels != 0) continue;
        const int64_t unplayed = request.record(kFreeGameGift)["count"].asInt();
        request.record(kFreeGameGift) = Value::map({{"theme", kSlotWithFreeGames}, {"count", unplayed + kGiftedGames}});
    }
}

/// Its line stays until they begin: the slot may not load, or has another round left.
Value shownFreeGames(Request& request) {
    const Value& gift = request.record(kFreeGameGift);
    if (!gift.has("count")) return {};
    return Value::map({{"theme", gift["theme"]}, {"count", gift["count"]}});
}

Value takeFreeGames(Request& request) {
    Value& gift = request.record(kFreeGameGift);
    gift.set("taken", 1);
    return Value::map({{"inbox_fs_theme", gift["theme"]}});
}

/// A round that he left there comes first; then they wait for his next visit.
void beginGiftedGames(Request& request, Value& reply) {
    Value& gift = request.record(kFreeGameGift);
    if (!gift.has("taken") || reply["theme_id"] != gift["theme"]) return;
    const int theme = static_cast<int>(gift["theme"].asInt());
    Round round(request.player(), theme);
    if (round.isOpen()) return;
    const int64_t bet = request.server.tables().bets(theme, levelOfPlayer(request)).normal;
    round.begin(bet, {});
    round.addFreeGames(static_cast<int>(gift["count"].asInt()));
    round.save();
    reply.set("inbox_fs_theme", theme)
        .set("inbox_fs_count", gift["count"])
        .set("inbox_fs_bet", bet)
        .set("inbox_fs_total", gift["count"]);
    gift = {};
}

}

void loadFreeGameGifts(Commands& commands) {
    Feature feature(commands, "free_game_gifts");
    feature.onPaidSpin(giftForLevel);
    feature.join("enter_theme", beginGiftedGames);
    inbox::addGift(commands, {"free_games", inbox::GiftType::FreeGames, shownFreeGames, takeFreeGames});
}

}
