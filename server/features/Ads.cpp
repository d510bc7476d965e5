// Videos for coins: the signed claims, the offers that come with spins, and a slot's free games for a video.

#include "engine/storage/Digest.h"
#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/ads/AdClaims.h"
#include "server/slots/Round.h"

namespace ravo::server {

namespace ads {

enum Source {
    Login = 1,
    EnterLobby = 2,
    CloseStore = 3,
    LevelUp = 5,
    SlotIcon = 8,
    OutOfCoin = 10,
    Wheel = 17,
    Reel = 18,
    BigWin = 19,
    SlotFeature = 21,
    Restore = 26
};
constexpr int kDailyCap = 240, kFirstLevel = 4;
constexpr int kVideoSlot = 102, kFreeGames = 5;
constexpr int kSpinsForTip = 30;
constexpr int kLosingStreak = 10;
// The client keeps an offer that the player has closed for half a minute. What it says there is paid, also when another
// has followed.
constexpr int kOfferSeconds = 120;
constexpr int kRestoredPercent = 50;  // of the streak, counted at its lowest bet: the last alone may be a high one

struct BigWinTier {
    int bets, percent;
};
constexpr BigWinTier kBigWinTiers[] = {{100, 25}, {50, 50}, {25, 75}, {10, 100}};

int levelOf(Request& request) { return request.server.tables().levelAt(request.player()["experience"].asNumber()); }

void countAd(Request& request) {
    Value& record = adRecord(request);
    record.set("count", record["count"].asInt() + 1);
}

// ---- Claims ----

const char* faultOfClaim(Request& request, int64_t source) {
    const Value& record = adRecord(request);
    const std::string secret = request.server.tables().ads()["claim_secret"].asText();
    if (!record["key"] || request.data["rewardkey"].asText() != md5Of(record["key"].asText() + secret))
        return "wrong signature";
    if (levelOf(request) < kFirstLevel) return "the player's level is too low";
    if (source != Wheel && record["count"].asInt() >= kDailyCap) return "no more videos today";
    const double times = request.data["wheel_result"].asNumber();
    if (source == Reel && times != 2 && times != 3 && times != 5) return "no such multiplier";
    return nullptr;
}

Value claim(Request& request) {
    const int64_t source = request.data["source"].asInt();
    Value reply = Value::map({{"source", source}});
    if (const char* fault = faultOfClaim(request, source))
        reply.set("error", fault);
    else if (!payAdReward(request, source, reply))
        reply.set("error", "nothing is offered there");
    if (!reply.has("error")) {
        if (source != Wheel) countAd(request);
        renewAdKey(request);
        request.did("videos");
    }
    addAdData(request, reply);
    return reply;
}

void payCoins(Request& request, int64_t coins, Value& reply) {
    reply.set("win", request.grant(Value::map({{"coins", coins}}))["win"]);
}

/// Pays once what a spin has offered.
Commands::Part payOffer(const char* offer) {
    return [offer](Request& request, Value& reply) {
        Value& record = adRecord(request);
        if (!record[offer]) return void(reply.set("error", "no offer"));
        payCoins(request, record[offer].asInt(), reply);
        record.erase(offer);
    };
}

/// The notice of a level may still show its video when the next level is reached: each has an offer of its own.
void offerDoubling(Value& record, const Value& levels) {
    constexpr int64_t kLevelsKept = 3;
    if (levels.empty()) return;
    int64_t coins = 0;
    for (const Value& level : levels.items()) coins += level["coins"].asInt();
    const int64_t reached = levels[levels.size() - 1]["level"].asInt();
    Value& offers = record.edit("level_ups");
    offers.set(std::to_string(reached), coins);
    offers.erase(std::to_string(reached - kLevelsKept));
}

/// Pays once more what a spin's levels have brought.
void doubleLevelUp(Request& request, Value& reply) {
    const std::string level = request.data["level"].asText();
    Value& offers = adRecord(request).edit("level_ups");
    if (!offers.has(level)) return void(reply.set("error", "no such level-up"));
    reply.set("level_up_prize", request.grant(Value::map({{"coins", offers[level]}})));
    offers.erase(level);
}

Value reportInterstitial(Request& request) {
    countAd(request);
    Value reply = Value::map();
    addAdData(request, reply);
    return reply;
}

// ---- Offers ----

void offerAfterSpin(Request& request, const Spin& spin, Value& result) {
    if (levelOf(request) < kFirstLevel) return;
    Value& record = adRecord(request);
    offerDoubling(record, result["levelup"]);
    const auto offer = [&](const std::string& field, int64_t coins) {
        Value& end = record.edit(field + "_end");
        if (request.server.now() < end.asNumber()) coins = std::max(coins, record[field].asInt());
        end = request.server.now() + kOfferSeconds;
        record.set(field, coins);
        result.set(field, coins);
    };
    const bool hasFeature = result.has("free_spins") || result.has("bonus_game") || result.has("jackpot_win");
    const bool isLost = spin.win == 0 && !hasFeature;
    const int64_t losses = record["losses"].asInt();
    record.set("lowest_lost", losses ? std::min(record["lowest_lost"].asInt(spin.bet), spin.bet) : spin.bet);
    record.set("losses", isLost ? losses + 1 : 0);
    if (record["losses"].asInt() >= kLosingStreak) {
        offer("restore_adv", record["lowest_lost"].asInt() * kLosingStreak * kRestoredPercent / 100);
        record.set("losses", 0);
    }
    for (const BigWinTier& tier : kBigWinTiers) {
        if (hasFeature || spin.win < spin.bet * tier.bets) continue;
        const int64_t percent = record["percent"].asInt(tier.percent);  // a journey may set it
        offer("big_win_adv", spin.win * percent / 100);
        result.set("big_win_adv_ratio", percent);
        break;
    }
}

// ---- Free games ----

void listVideoSlot(Request&, Value& reply) {
    Value themes = Value::list();
    for (Value theme : reply["theme_info"].items()) {
        if (theme["theme_id"].asInt() == kVideoSlot) {
            if (!theme["features"]) theme.set("features", Value::list());
            theme.edit("features").push("ad_send");
        }
        themes.push(theme);
    }
    reply.set("theme_info", themes);
}

Value grantedGames() { return Value::map({{"free_spins", kFreeGames}}); }

/// Now and then the slot reminds the player of its video.
void remindOfVideo(Request& request, const Spin& spin, Value&) {
    if (spin.theme != kVideoSlot || levelOf(request) < kFirstLevel) return;
    Value& record = adRecord(request);
    record.set("slot_spins", (record["slot_spins"].asInt() + 1) % kSpinsForTip);
    if (record["slot_spins"] == 0) request.statusSync.set("ad_spin_prize", grantedGames().set("theme_id", kVideoSlot));
}

void grantFreeGames(Request& request, Value& reply) {
    if (request.data["theme_id"].asInt() != kVideoSlot) return void(reply.set("error", "not in this slot"));
    Value& record = adRecord(request);
    record.set("free_games", record["free_games"].asInt() + kFreeGames);
    reply.set("theme_ad_spin_res", grantedGames());
}

bool hasGrantedGames(Request& request) {
    return request.player()["theme"].asInt() == kVideoSlot && request.record("ads")["free_games"].asInt() > 0;
}

/// They are played at the slot's default bet, and wait while another round is open.
Value startFreeGames(Request& request) {
    Value reply = Value::map();
    Round round(request.player(), kVideoSlot);
    if (!hasGrantedGames(request) || round.isOpen()) return reply;
    Value& record = adRecord(request);
    round.begin(request.server.tables().bets(kVideoSlot, levelOf(request)).normal, {});
    round.addFreeGames(static_cast<int>(record["free_games"].asInt()));
    round.markAdFeature();
    round.save();
    record.erase("free_games");
    round.report(reply);
    return reply;
}

// ---- The install's class ----

Value updateUserType(Request& request) {
    const int64_t usertype = request.data["usertype"].asInt();
    if (usertype < 1 || usertype > 3) return request.refuse("no such class");
    request.record("ads").set("usertype", usertype);
    Value reply = Value::map({{"usertype", usertype}});
    addAdData(request, reply);
    return reply;
}

}

void loadAds(Commands& commands) {
    Feature feature(commands, "ads");
    feature.add("collect_ad_reward", ads::claim);
    feature.add("collect_free_ad_reward", ads::reportInterstitial);
    feature.join({"login", "reconnect"}, addAdData);
    feature.join({"login", "keepalive"}, [](Request& request, Value& reply) {
        reply.set("ooc_adv_coins", adCoins(request)).set("adv_count", adRecord(request)["count"]);
    });
    feature.join("keepalive", addChangedAdData);
    feature.onPaidSpin(ads::offerAfterSpin);
    for (const int source : {ads::Login, ads::EnterLobby, ads::CloseStore, ads::SlotIcon, ads::OutOfCoin})
        addAdReward(commands, source,
                    [](Request& request, Value& reply) { ads::payCoins(request, adCoins(request), reply); });
    addAdReward(commands, ads::BigWin, ads::payOffer("big_win_adv"));
    addAdReward(commands, ads::Restore, ads::payOffer("restore_adv"));
    addAdReward(commands, ads::LevelUp, ads::doubleLevelUp);
    // The reel multiplies a mission's or a quest's prize. This server has neither, so the video only counts.
    addAdReward(commands, ads::Reel, [](Request&, Value&) {});

    feature.join("enter_lobby", ads::listVideoSlot);
    feature.onPaidSpin(ads::remindOfVideo);
    addAdReward(commands, ads::SlotFeature, ads::grantFreeGames);
    commands.add("collect_ad_theme_game", ads::startFreeGames);
    feature.join("enter_theme", [](Request& request, Value& reply) {
        if (ads::hasGrantedGames(request)) reply.set("has_ad_feature", ads::grantedGames());
    });

    // The client asks these unprompted. This server knows of no campaigns.
    commands.add("update_usertype", ads::updateUserType);
    commands.add("get_usertype", [](Request& request) {
        return Value::map({{"campaign", ""}, {"trackerName", request.record("ads")["tracker"]}});
    });
    feature.join("login", [](Request& request, Value& reply) {
        reply.set("usertype", request.record("ads")["usertype"].asInt());
    });
}

}
