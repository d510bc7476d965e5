// Gifts from links and push messages, and the moment to ask for a rating. docs/protocol/gifts.md.
// The record "gifts": {claimed: the link that waits for its collect, links: {code: its day}, pushes: {key: coins},
// facebook: true once the reward for connecting is collected, rating_day: on which he was last asked to rate the game}.

#include "server/ActivityFeature.h"
#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/VipTier.h"

#include <algorithm>

namespace ravo::server {

namespace {

struct GiftLink {
    std::string_view code;
    int64_t coins;
    bool expired = false;
    bool daily = false;  ///< pays again each day
};
constexpr GiftLink kGiftLinks[] = {{"welcome", 50'000},
                                   {"weekend", 100'000},
                                   {"summer", 100'000, true},
                                   {.code = "photos", .coins = 100'000, .daily = true},
                                   {.code = "fans", .coins = 100'000, .daily = true}};

enum { kLinkValid, kLinkCollected, kLinkExpired };  // `invalid_type`
constexpr int kWrongGiftId = 105001;
constexpr int64_t kFacebookCoins = 100'000;
constexpr int64_t kRatingWinFactor = 10;  // a win of so many bets is a good moment to ask
constexpr int kRatingLevelStep = 10;      // so is every tenth level
constexpr int64_t kRatingPause = 14 * 24 * 3600;

/// The code is what follows the campaign's prefix.
const GiftLink* findGiftLink(std::string_view id) {
    const auto link = std::ranges::find(kGiftLinks, id.substr(id.rfind('_') + 1), &GiftLink::code);
    return link == std::end(kGiftLinks) ? nullptr : link;
}

int giftTypeOfLink(std::string_view id) {
    constexpr std::pair<std::string_view, int> kTypes[] = {{"wc_", 1},    {"vp_", 3},     {"ins_", 5},
                                                           {"lucky_", 6}, {"normal_", 7}, {"recall_", 2}};
    for (const auto& [part, type] : kTypes)
        if (id.find(part) != std::string_view::npos) return type;
    return 4;
}

/// This server has no gifts for returning players.
bool isReturnCampaign(int giftType) { return giftType == 1 || giftType == 2; }

/// Sets the gift aside; "collect_reward_coin" books it.
Value claimLink(Request& request) {
    const std::string id = request.data["gift_id"].asText();
    const GiftLink* link = findGiftLink(id);
    if (!link || isReturnCampaign(giftTypeOfLink(id))) return Value::map({{"status_code", kWrongGiftId}});
    Value& gifts = request.record("gifts");
    const Value& collectedOn = gifts["links"][link->code];
    const bool isCollected = link->daily ? collectedOn == request.server.today() : static_cast<bool>(collectedOn);
    const int invalid = isCollected ? kLinkCollected : link->expired ? kLinkExpired : kLinkValid;
    if (invalid == kLinkValid) gifts.set("claimed", link->code);
    return Value::map({{"gift_type", giftTypeOfLink(id)},
                       {"invalid_type", invalid},
                       {"gift_coins", invalid == kLinkValid ? atHisBets(request, link->coins) : 0}});
}

Value collectLink(Request& request) {
    Value& gifts = request.record("gifts");
    const GiftLink* link = findGiftLink(gifts["claimed"].asText());
    if (!link) return request.grant({});
    gifts.erase("claimed");
    Value& collectedOn = gifts.edit("links").edit(link->code);
    collectedOn = request.dayOfGift(collectedOn);
    return request.grant(Value::map({{"coins", atHisBets(request, link->coins)}}));
}

/// Pays a message that was sent to this player, once.
Value collectPushed(Request& request) {
    Value& gifts = request.record("gifts");
    const std::string key = request.data["key"].asText();
    const int64_t coins = gifts["pushes"][key].asInt();
    if (coins <= 0) return request.grant({});
    gifts.edit("pushes").erase(key);
    const int64_t bonus = vipBenefits(request)["wheel_percent"].asInt();
    return request.grant(Value::map({{"coins", coins + coins * bonus / 100}})).set("vip_bonus", bonus);
}

bool owesFacebookCoins(Request& request) {
    return request.player()["facebook_id"] && !request.record("gifts")["facebook"];
}

/// Nobody is asked for a rating again who has given one, or was asked within the last two weeks.
bool asksForRating(Request& request) {
    const int64_t today = request.server.today();
    Value& gifts = request.record("gifts");
    if (request.player()["has_rated"] || today - gifts["rating_day"].asInt() < kRatingPause) return false;
    gifts.set("rating_day", today);
    return true;
}

/// What connecting would bring him.
Value facebookOffer(ActivityPlay& play) {
    Request& request = play.request;
    const bool isPaid = request.player()["facebook_id"] || request.record("gifts")["facebook"];
    if (isPaid || !request.server.isOn("gifts")) return {};
    return Value::map({{"coins", atHisBets(request, kFacebookCoins)}});
}

Value collectFacebookCoins(Request& request) {
    if (!owesFacebookCoins(request)) return request.refuse("no reward for connecting");
    request.record("gifts").set("facebook", true);
    return request.grant(Value::map({{"coins", atHisBets(request, kFacebookCoins)}}));
}

}

void loadGifts(Commands& commands) {
    commands.add("online_get_deeplink_reward", claimLink);
    commands.add("collect_reward_coin", collectLink);
    commands.add("collect_broadcast_coins", collectPushed);
    commands.add("get_send_msg_coins", collectPushed);
    commands.join("login", [](Request& request, Value& reply) {
        if (!request.data.has("gift_id")) return;
        if (const Value gift = claimLink(request); gift.has("gift_type")) reply.set("deeplink_data", gift);
    });

    Feature gifts(commands, "gifts");
    gifts.add("collect_fb_login_free_coins", collectFacebookCoins);
    gifts.join("login", [](Request& request, Value& reply) {
        if (owesFacebookCoins(request)) reply.set("fb_login_free_coins", atHisBets(request, kFacebookCoins));
    });
    ActivityFeature(commands, {"connect_facebook"}).addBlock("connect_facebook", {"login", "keepalive"}, facebookOffer);
    gifts.onPaidSpin([](Request& request, const Spin& spin, Value& result) {
        const int level = request.server.tables().levelAt(request.player()["experience"].asNumber());
        const bool isLargeWin = level >= kRatingLevelStep && spin.win >= kRatingWinFactor * spin.bet;
        const bool isTenthLevel = level % kRatingLevelStep < spin.levelsGained;
        if ((!isLargeWin && !isTenthLevel) || !asksForRating(request)) return;
        if (isLargeWin) result.set("rate_us", 1);
        if (isTenthLevel) result.set("pop_rate_us", 1);
    });
    gifts.join("collect_atw_shop", [](Request& request, Value& reply) {
        if (asksForRating(request)) reply.set("pop_rate_us", 1);
    });
    gifts.addOrder("push", [](GameServer&, Account& player, const Value& arguments) {
        player.edit("gifts").edit("pushes").set(arguments[0].asText(), arguments[1]);
    });
}

}
