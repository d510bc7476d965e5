/*
 * Runs a season in which missions give flames, kept as `exp`, and flames open a track of coins and
 * mini-games and a place among fixed rivals. All of it lives in the one record "razodod".
 * `current` brings that record up to date before a request uses it: it ends what is over, then
 * deals what is missing. Spins and other features' events move missions on through `countSpin` and
 * `count`; collecting a mission adds its flames and refills its slot. Rewards are worked out from
 * the flames on demand, and the record keeps just which ones were taken.
 */
#include "server/features/razodod/FlameSeason.h"

#include "server/ActivityFeature.h"
#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/Owed.h"
#include "server/features/razodod/FlameGames.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace ravo::server {

namespace {

constexpr int64_t kDay = 86'400, kSeasonLength = 30 * kDay;
constexpr int kUnlockLevel = 8, kTopLevel = 5, kRankRows = 100;
// Totals from the season's start, not steps: level 2 is reached at 900 flames in all.
constexpr int kLevelExp[kTopLevel] = {300, 900, 1800, 3000, 5000};
// Indexed by the level reached, 0 included, hence one entry more than there are levels.
constexpr int kInheritedExp[kTopLevel + 1] = {0, 20, 40, 60, 80, 100};
// Flames of the mission in each slot. Slots count from 1, so slot 1 reads entry 0.
constexpr int kSlotExp[] = {50, 60, 120, 200, 40, 150, 400};
constexpr int kMissionThemes[] = {101, 102, 103}, kJackpotTheme = 102;
constexpr double kPreSaleRatio = 1.5;
constexpr int kClubBoosterFlames = 120, kClubBoosterSeconds = 1800;
constexpr int kGameSteps = 5, kVipPoints = 10;
// The player's choice in the "challenge" record, and the type of mission that stands for it.
constexpr std::pair<std::string_view, int> kGameMissions[] = {{"blast", 4002}, {"archer", 5001}, {"cooking", 6002},
                                                              {"bingo", 7001}, {"rocket", 8001}, {"journey", 9001}};

// The type is checked because an empty slot would otherwise pass, with 0 of 0 done.
bool isComplete(const Value& mission) {
    return mission.has("type") && mission["progress"].asNumber() >= mission["target"].asNumber();
}

// Works on a copy, so nothing changes until the caller stores it with `setMission`. Progress stops
// at the target.
Value advanced(Value mission, double amount) {
    return mission.set("progress", std::min(mission["target"].asNumber(), mission["progress"].asNumber() + amount));
}

// `index` is the slot, from 1, and has to lie within kSlotExp. Completing it with chips costs a
// fifth of its flames: 10 chips for a mission of 50.
Value newMission(int type, int64_t target, int64_t index) {
    const int exp = kSlotExp[index - 1];
    return Value::map({{"type", type}, {"progress", 0}, {"target", target}, {"exp", exp}, {"equal_chip", exp / 5}});
}

Value listOf(const auto& numbers) {
    Value list = Value::list();
    for (const auto number : numbers) list.push(number);
    return list;
}

std::string rewardKey(int64_t level, int64_t item) { return fmt::format("{}_{}", level, item); }

// The rivals stand still: the best has most, each next one a step less.
int rivalCount(const Value& record) { return static_cast<int>(record["rivals"].asInt(30)); }
// With 30 rivals the best has 5000 + 150 * 30 = 9500 and the last 5150, so a player who has just
// reached the top level starts behind them all.
int64_t rivalScore(const Value& record, int rival) {
    return kLevelExp[kTopLevel - 1] + int64_t{150} * (rivalCount(record) - rival);
}

}

FlameSeason::FlameSeason(Request& request) : _request(request), _record(request.record("razodod")) {}

FlameSeason FlameSeason::current(Request& request) {
    bringUpToDate(request);
    return FlameSeason(request);
}

void FlameSeason::bringUpToDate(Request& request) {
    // Made directly, since `current` calls this method. The steps below depend on their order.
    FlameSeason season(request);
    const Value& record = season._record;
    // Before the season can end, so that finished missions still get the booster's flames when the
    // track is paid.
    season.endBooster();
    // Ending a season erases `season_end`, which lets the next line begin the new one in the same
    // call.
    if (record.has("season_end") && season.now() >= record["season_end"].asInt()) season.endSeason();
    if (!record.has("season_end")) season.beginSeason();
    // Before dealing: a VIP mission that the latest points complete must be kept for him, not
    // replaced as an open one of yesterday.
    season.countVipPoints();
    season.dealMissions();
}

int64_t FlameSeason::now() const { return static_cast<int64_t>(_request.server.now()); }
int FlameSeason::playerLevel() const {
    return _request.server.tables().levelAt(_request.player()["experience"].asNumber());
}
bool FlameSeason::isOpen() const { return !_record.has("closed") && playerLevel() >= kUnlockLevel; }

// A tenth of the pack's coins, rounded down to whole thousands: 1,234,567 gives 123,000. It is
// never below 1000, so prizes can't come to nothing.
int64_t FlameSeason::baseCoins() const { return std::max<int64_t>(1000, plainCoins(_request, 0.99) / 10'000 * 1000); }

// Counts the thresholds that he has reached, and reaching one exactly is enough: 900 flames are
// level 2.
int FlameSeason::level() const {
    return static_cast<int>(
        std::ranges::count_if(kLevelExp, [&](int exp) { return exp <= _record["exp"].asNumber(); }));
}

Value FlameSeason::block() const {
    Value block = Value::map({{"level_exp", listOf(kLevelExp)}, {"rewards", rewards()}});
    for (const char* key :
         {"closed", "season", "season_end", "mission_reset", "exp", "booster_end", "jackpot_at", "games", "finish"})
        if (_record.has(key)) block.set(key, _record[key]);
    block.set("missions", shownMissions());
    // When the mission keeps its flames, `shownMissions` has already put the sale into `exp`, and
    // the client would add it a second time.
    if (isPreSaleMission() && !keepsBooster(kPreSaleSlot)) block.set("pre_sale_ratio", kPreSaleRatio);
    if (const Value booster = clubBooster()) block.set("club_booster", booster);
    block.set("challenge", Value::map({{"count", _record["collected_today"].asInt()}, {"target", +kDayChallenge}}));
    const Tables& tables = _request.server.tables();
    block.set("avg_bet", tables.bets(kJackpotTheme, playerLevel()).normal / tables.baseBet(kJackpotTheme));
    block.set("booster_offer", offerRecord(_request, kBoosterOffer, 4.99).set("coins", packCoins(_request, 4.99)));
    if (mission(kPremiumSlot).has("type"))
        block.set("premium", Value::map({{"prize", premiumPrize()},
                                         {"locked", isPremiumLocked()},
                                         {"can_unlock", isPremiumLocked() && isComplete(mission(kPremiumSlot))}}));
    return block;
}

// ---- The season ----

void FlameSeason::beginSeason() {
    _record.set("season", _record["season"].asInt(1));
    // Counted from the day, not from this moment, so the season ends where a day does.
    _record.set("season_end", _request.server.today() + kSeasonLength);
}

/// Open mini-games stay where they are: he may be playing one, and the next season offers the others. Those of rewards
/// that he has not collected pay their best.
void FlameSeason::payTrack() {
    Sale sum;
    for (int index = 1; index <= kPremiumSlot; ++index) {
        if (!isFinished(index)) continue;
        // Flames of finished missions come before the rewards, since they may make more of them
        // due.
        addFlamesOf(index);
        if (index != kPremiumSlot) continue;
        sum.addBonus(premiumPrize());
        // `endSeason` carries this slot over, so a mission that has just been paid must be emptied
        // or it would pay again.
        setMission(kPremiumSlot, Value::map());
    }
    // Copied before `takeRewards`, which appends the games of uncollected rewards to the same
    // list.
    const Value openGames = _record["games"];
    sum.addBonus(Value::map({{"coins", takeRewards().coins}}));
    // The record gets its old list back. In `games` the new ones follow the old, so those from
    // openGames.size() on are paid out.
    const Value games = std::exchange(_record.edit("games"), openGames);
    for (size_t i = openGames.size(); i < games.size(); ++i)
        sum.addBonus(Value::map({{"coins", flameGames::bestWin(games[i])}}));
    if (sum.bonus["coins"].asInt() > 0) Owed(_request, "razodod").add(sum.bonus);
}

void FlameSeason::endSeason() {
    // First, because it can add flames, and the placing and the level below are read from them.
    payTrack();
    const int place = placing();
    const int64_t season = _record["season"].asInt(1);
    if (_record["exp"].asNumber() > 0) {
        Value prize = Value::map({{"coins", baseCoins() * (level() + 1)}});
        // The first three places have a band each, places 4 to 10 share one, and the rest of the
        // hundred share the last. A ranked prize replaces the level's prize; it isn't added to it.
        if (place >= 0 && place < kRankRows) prize = bandPrize(place < 3 ? place : place < 10 ? 3 : 4);
        // An earlier prize that was never collected is added to this one.
        for (const auto& [kind, amount] : _record["finish"]["prize"].fields())
            prize.set(kind, prize[kind].asInt() + amount.asInt());
        // The season is counted from 0 here, while the hall of fame below has it from 1.
        _record.set("finish", Value::map({{"season", season - 1},
                                          {"level", level()},
                                          {"rank_placing", place},
                                          {"prize", prize},
                                          {"exp_inheritance_table", listOf(kInheritedExp)}}));
    }
    if (place >= 0) _record.edit("hall_of_fame").push(Value::list({season, place + 1}));
    // After the prize, which needs the old flames. Level 3 starts the next season with 60.
    _record.set("exp", kInheritedExp[level()]);
    _record.set("season", season + 1);
    // Without `season_end` a new season begins, and without `collected` the whole track can be
    // earned again.
    for (const char* key : {"season_end", "collected"}) _record.erase(key);
    const Value premium = mission(kPremiumSlot);  // stays: he may have paid for it
    _record.set("missions", Value::list());
    setMission(kPremiumSlot, premium);
}

Value FlameSeason::collectSeason() {
    const Value prize = _record["finish"]["prize"];
    if (!prize) return _request.refuse("no season prize waits");
    Value others = _request.grant(prize);
    // These go to the player through the grant; the reply lists what came besides them.
    for (const char* coins : {"coins", "win"}) others.erase(coins);
    _record.erase("finish");
    return reply().set("other_prizes", others);
}

// ---- Missions ----

void FlameSeason::dealMissions() {
    if (!_record["missions"].isList()) _record.set("missions", Value::list());
    // A record without a reset time is a new player's, not a new day: he gets missions, but no
    // finished one for a login.
    const bool isNewDay = _record.has("mission_reset") && now() >= _record["mission_reset"].asInt();
    if (isNewDay)
        for (const char* key : {"premium_done", "collected_today"}) _record.erase(key);
    // Set from today and not from the old reset, so an absence of several days counts as one new
    // day.
    if (isNewDay || !_record.has("mission_reset")) _record.set("mission_reset", _request.server.today() + kDay);
    for (int index = 1; index < kPremiumSlot; ++index) {
        // The game's mission also goes when he has chosen another game, without waiting for the
        // day to end.
        const bool isOver = isNewDay || (index == kGameSlot && hasChangedGame());
        // A complete mission waits until it is collected, whatever the day. An open one stays
        // until it is over.
        if (mission(index).has("type") && (isComplete(mission(index)) || !isOver)) continue;
        // Whoever sees the new day has logged in.
        const bool isForLogin = isNewDay && index == kLoginSlot;
        setMission(index, isForLogin ? newMission(kLoginMission, 1, index).set("progress", 1) : nextMission(index));
    }
    // A mission that he has begun stays in its slot.
    if (Value open = mission(kPreSaleSlot); preSaleTheme() && open.has("theme_id") && open["progress"].asNumber() == 0)
        setMission(kPreSaleSlot, open.set("theme_id", preSaleTheme()));
    // When he finishes it in time, it keeps the sale's flames.
    if (Value open = mission(kPreSaleSlot); !isComplete(open))
        setMission(kPreSaleSlot, open.set("pre_sale", isPreSaleMission()));

    const bool hasPremium = PlayersCalendar(_request).isOn("bc_mission") && !_record.has("premium_done");
    // Its target is in coins: as many as the plain pack of 0.99 gives him.
    if (hasPremium && !mission(kPremiumSlot).has("type"))
        setMission(kPremiumSlot, newMission(kPurchaseMission, plainCoins(_request, 0.99), kPremiumSlot));
    // A mission that he has unlocked, or whose coins he has bought in full, outlasts the event and
    // the day.
    if (!hasPremium && isPremiumLocked() && !isComplete(mission(kPremiumSlot))) setMission(kPremiumSlot, Value::map());
}

// 0 without a sale, which callers use as "no".
int64_t FlameSeason::preSaleTheme() const {
    const std::optional<ActivityRun> sale = PlayersCalendar(_request).find("theme_pre_sale");
    return sale ? sale->fields["tid"].asInt() : 0;
}

bool FlameSeason::isPreSaleMission() const {
    // A complete mission goes by the mark that `dealMissions` last left on it, so the end of the
    // sale doesn't change it. An open one has to be on the sale's theme now.
    const Value open = mission(kPreSaleSlot);
    return (isComplete(open) && open["pre_sale"].asBool()) ||
           (preSaleTheme() && open["theme_id"].asInt() == preSaleTheme());
}

Value FlameSeason::clubBooster() const {
    // When neither the record nor the calendar has a booster, this reads a field that is absent,
    // and the result is none.
    if (_record.has("club_booster") || !PlayersCalendar(_request).isOn("club_booster")) return _record["club_booster"];
    return Value::map({{"min_fire", kClubBoosterFlames}, {"booster_delta_time", kClubBoosterSeconds}});
}

/// Many features give VIP points, so the player's total tells how many have come since the mission was dealt.
void FlameSeason::countVipPoints() {
    Value open = mission(kVipSlot);
    if (open["type"] != kVipMission || isComplete(open)) return;
    // Dealt at 120 points and now at 126, he has 6 of 10. The clamp keeps a total that has dropped
    // from giving negative progress.
    const double gained = _request.player()["vip_points"].asNumber() - open["vip_points"].asNumber();
    setMission(kVipSlot, open.set("progress", std::clamp(gained, 0.0, open["target"].asNumber())));
}

// 0 when the challenge isn't open to him, or when his choice is none of the games listed above.
int FlameSeason::gameMission() const {
    if (!isOpenToPlayer(_request, "challenge")) return 0;
    const Value choice = _request.record("challenge")["choice"];
    const auto* found = std::ranges::find_if(kGameMissions, [&](const auto& game) { return choice == game.first; });
    return found == std::end(kGameMissions) ? 0 : found->second;
}

bool FlameSeason::hasChangedGame() const {
    const int chosen = gameMission();
    const Value type = mission(kGameSlot)["type"];
    // A slot mission that stands in for a game is left alone; it is replaced with the others on a
    // new day.
    return chosen && type != chosen &&
           std::ranges::any_of(kGameMissions, [&](const auto& game) { return type == game.second; });
}

void FlameSeason::countGameStep() {
    if (const int type = gameMission()) count(type, 1);
}

// A special slot whose feature is off falls through to an ordinary slot mission, so no slot is
// left empty.
Value FlameSeason::nextMission(int64_t index) {
    if (index == kGameSlot && gameMission()) return newMission(gameMission(), kGameSteps, index);
    // The total at this moment is the mark from which `countVipPoints` measures.
    if (index == kVipSlot && _request.server.isOn("vip"))
        return newMission(kVipMission, kVipPoints, index).set("vip_points", _request.player()["vip_points"]);
    if (index == kVideoSlot && _request.server.isOn("ads")) return newMission(kVideoMission, 1, index);
    if (index == kPreSaleSlot && preSaleTheme()) return slotMission(index).set("theme_id", preSaleTheme());
    return slotMission(index);
}

/// The four kinds in turn: spins, spins at a least bet, coins bet, coins bet at a least bet.
Value FlameSeason::slotMission(int64_t index) {
    // The counter isn't reset with the season. Kinds repeat after 4 and themes after 3, so a pair
    // returns after 12 missions; number 5 is kind 2 on theme 103.
    const int64_t dealt = _record["dealt"].asInt();
    _record.set("dealt", dealt + 1);
    const int type = static_cast<int>(dealt % 4) + 1;
    const int theme = kMissionThemes[dealt % std::ssize(kMissionThemes)];
    const int64_t bet = _request.server.tables().bets(theme, playerLevel()).normal;
    // A slot of 200 flames asks for 40 spins, or for the coins of 40 spins at his normal bet.
    const int64_t spins = kSlotExp[index - 1] / 5;
    Value mission = newMission(type, type <= 2 ? spins : spins * bet, index).set("theme_id", theme);
    if (type % 2 == 0) mission.set("min_bet", bet);
    return mission;
}

void FlameSeason::countSpin(const Spin& spin) {
    if (!isOpen()) return;
    for (int index = 1; index <= kPremiumSlot; ++index) {
        const Value each = mission(index);
        const int64_t type = each["type"].asInt();
        // Themes are compared modulo 500: a spin on 602 counts for a mission on 102.
        if (type < 1 || type > 4 || each["theme_id"].asInt() != spin.theme % 500) continue;
        // A mission without a least bet reads 0 here, so a spin at any bet counts.
        if (spin.bet >= each["min_bet"].asInt())
            setMission(index, advanced(each, type <= 2 ? 1 : static_cast<double>(spin.bet)));
    }
}

void FlameSeason::count(int missionType, double amount) {
    if (!isOpen()) return;
    for (int index = 1; index <= kPremiumSlot; ++index)
        if (mission(index)["type"] == missionType) setMission(index, advanced(mission(index), amount));
}

bool FlameSeason::isDayChallengeDone() const { return _record["collected_today"].asInt() >= kDayChallenge; }

bool FlameSeason::isFinished(int64_t index) const {
    return isComplete(mission(index)) && !(index == kPremiumSlot && isPremiumLocked());
}

void FlameSeason::startBooster(int64_t seconds) {
    // A booster that still runs is made longer; otherwise the time starts now.
    _record.set("booster_end", std::max(now(), _record["booster_end"].asInt()) + seconds);
}

void FlameSeason::endBooster() {
    if (!_record.has("booster_end") || isBoosterOn()) return;
    _record.erase("booster_end");
    // Missions that he finished but hasn't collected get a mark, since `flamesOf` can no longer
    // see the booster once its end is erased.
    for (int index = 1; index <= kPremiumSlot; ++index)
        if (isFinished(index)) setMission(index, mission(index).set("boosted", true));
}

double FlameSeason::flamesOf(int64_t index) const {
    double flames = mission(index)["exp"].asNumber();
    // `exp` can differ from the mission's own flames; where `origin_exp` is set, that is the base.
    const double base = mission(index)["origin_exp"].asNumber(flames);
    if (index == kPreSaleSlot && isPreSaleMission()) flames = base * kPreSaleRatio;
    // The booster adds the base once more and doesn't double the sale's part. With a base of 200
    // the sale makes 300, the booster 400, and both 500.
    return isBoosterOn() || mission(index)["boosted"].asBool() ? flames + base : flames;
}

/// The client adds what a sale or a booster that runs brings. What a mission keeps of one that is over, its `exp` has.
Value FlameSeason::shownMissions() const {
    // A copy: the raised `exp` is for the client, and storing it would make later sums start from
    // it.
    Value missions = _record["missions"];
    for (int index = 1; index <= kPremiumSlot; ++index) {
        if (!keepsBooster(index)) continue;
        Value kept = mission(index);
        if (!kept.has("origin_exp")) kept.set("origin_exp", kept["exp"]);
        missions.set(index - 1, kept.set("exp", flamesOf(index)));
    }
    return missions;
}

/// They also count for the ladder of free prizes, while that runs.
void FlameSeason::addFlamesOf(int64_t index) {
    const double flames = flamesOf(index);
    // `exp` keeps fractions, while the events reported below get whole flames.
    _record.set("exp", _record["exp"].asNumber() + flames);
    _request.did("razodod_missions");
    _request.did("flames", static_cast<int64_t>(flames));
    const ActivityPlay ladder = ActivityFeature::openAnyTime(_request, {"razodod_uzederezu_pve"});
    if (ladder.isOn()) ladder.state.set("flames", ladder.state["flames"].asNumber() + flames);
}

Value FlameSeason::premiumPrize() const {
    return _record.has("premium_prize") ? _record["premium_prize"] : Value::map({{"coins", baseCoins() * 10}});
}

/// The Christmas raffle gives one a day.
Value FlameSeason::raffleToken() {
    const ActivityPlay raffle = ActivityFeature::openAnyTime(_request, {"christmas_raffle"});
    const int64_t day = _request.dayOfGift(raffle.state["mission_day"]);
    // None when the raffle is off, when the gift's day lies past its end, or when that day's token
    // has been given.
    if (!raffle.isOn() || day >= raffle.run.end || raffle.state["mission_day"] == day) return {};
    // The day is used up here, so call this just when the token will be granted.
    raffle.state.set("mission_day", day);
    return Value::map({{"christmas_token", 1}});
}

Value FlameSeason::collectMission(int64_t index) {
    if (!isOpen() || index < 1 || !isComplete(mission(index))) return _request.refuse("the mission is not complete");
    if (index == kPremiumSlot && isPremiumLocked()) return _request.refuse("the premium mission is locked");
    // Before the slot is refilled below, as the flames are read from the mission in it.
    addFlamesOf(index);
    _record.set("collected_today", _record["collected_today"].asInt() + 1);

    Value third;
    if (index == kPremiumSlot) {
        third = premiumPrize();
        // Keeps `dealMissions` from dealing another one before the next day.
        _record.set("premium_done", true);
    } else if (Value booster = clubBooster()) {
        // The mission's own flames decide, without what a sale or a booster adds.
        const double fire = mission(index)["origin_exp"].asNumber(mission(index)["exp"].asNumber());
        if (fire >= booster["min_fire"].asNumber()) {
            // As with `startBooster`, time is added to a booster that still runs.
            const int64_t end =
                std::max(now(), _record["club_booster_end"].asInt()) + booster["booster_delta_time"].asInt();
            _record.set("club_booster_end", end);
            third = Value::map({{"cash_club_point_booster", booster.set("cash_club_point_booster_end_ts", end)}});
        }
    }
    // There is one third reward at most: the premium prize, else the club booster, else a token. A
    // video mission gives no token.
    if (!third && index != kVideoSlot) third = raffleToken();
    if (const Value granted = _request.grant(third); granted.has("christmas_lottery_status"))
        third.set("christmas_lottery_status", granted["christmas_lottery_status"]);
    // The premium slot stays empty until `dealMissions` fills it; the others get their next
    // mission at once.
    setMission(index, index == kPremiumSlot ? Value::map() : nextMission(index));
    return reply().set("index", index).set("third_reward", third);
}

Value FlameSeason::collectPremium() {
    if (!isPremiumLocked()) return collectMission(kPremiumSlot);
    if (!isComplete(mission(kPremiumSlot))) return _request.refuse("too few coins were bought");
    // The premium mission has two stages in one slot: first he buys coins, and that unlocks a slot
    // mission, which `collectMission` then pays.
    setMission(kPremiumSlot, slotMission(kPremiumSlot));
    return reply().set("index", kPremiumSlot);
}

Value FlameSeason::completeWithChips(int64_t index) {
    if (!isOpen() || index < 1) return _request.refuse("no such mission");
    const Value open = mission(index);
    if (!open.has("type") || isComplete(open) || open["type"] == kPurchaseMission)
        return _request.refuse("chips can't complete this mission");
    const auto price = static_cast<int64_t>(std::ceil(open["equal_chip"].asNumber()));
    // The last check, because it takes the chips: a request refused earlier costs nothing.
    if (!_request.pay(price, Money::Chips)) return _request.refuse("too few chips");
    // Adding the whole target is enough, as `advanced` cuts the sum off there.
    setMission(index, advanced(open, open["target"].asNumber()));
    return reply();
}

Value FlameSeason::replaceVideoMission() {
    for (int index = 1; index < kPremiumSlot; ++index) {
        if (mission(index)["type"] != kVideoMission || isComplete(mission(index))) continue;
        // An ordinary slot mission takes the place, not `nextMission`, which could deal the same
        // video mission again.
        setMission(index, slotMission(index));
        return reply();
    }
    return _request.refuse("no video mission is open");
}

// ---- The reward track and its games ----

/// Each level has two prizes of coins, and a game at its end.
Value FlameSeason::rewards() const {
    // Built anew at each call, so the coins follow the player's present base; just the collected
    // marks come from the record.
    Value track = Value::list();
    for (int level = 1; level <= kTopLevel; ++level) {
        const int start = level == 1 ? 0 : kLevelExp[level - 2];
        // The games take turns: levels 1 and 4 have the picks, 2 and 5 the gift box, 3 the ladder,
        // whose rolls also go out as `pick_count`.
        const int type = (level - 1) % 3;
        const Value game =
            Value::map({{"type", type}, {type == flameGames::kGiftBox ? "removal_chances" : "pick_count", 3}});
        Value items = Value::list();
        for (int item = 1; item <= 3; ++item) {
            // Level 2 gives 2 and then 3 times the base coins.
            const Value details = item < 3 ? Value::map({{"coins", baseCoins() * (level + item - 1)}})
                                           : Value::map({{"bonus_game", game}});
            // The three rewards divide the level evenly: level 2 runs from 300 to 900, so they
            // fall due at 500, 700 and 900.
            items.push(Value::map({{"exp", start + (kLevelExp[level - 1] - start) * item / 3},
                                   {"collected", _record["collected"].has(rewardKey(level, item)) ? 1 : 0},
                                   {"details", details}}));
        }
        track.push(items);
    }
    return track;
}

bool FlameSeason::isDue(const Value& reward) const {
    return isOpen() && reward["collected"] == 0 && reward["exp"].asNumber() <= _record["exp"].asNumber();
}

int64_t FlameSeason::takeReward(int64_t level, int64_t item, const Value& reward) {
    // Marks the reward, and deals its game if it has one, but doesn't pay the coins: the caller
    // grants them or, at a season's end, puts them among what is owed.
    _record.edit("collected").set(rewardKey(level, item), true);
    if (const Value& bonus = reward["details"]["bonus_game"]) {
        const auto count = static_cast<int>(bonus["pick_count"].asInt(bonus["removal_chances"].asInt()));
        Value game = flameGames::deal(static_cast<int>(bonus["type"].asInt()), count, baseCoins() * level,
                                      _request.server.random());
        // Ids come from a counter and not from the list's size, so that a game collected earlier
        // doesn't lend its id to a new one.
        _record.set("last_game", _record["last_game"].asInt() + 1);
        game.set("id", _record["last_game"]);
        _record.edit("games").push(game);
    }
    return reward["details"]["coins"].asInt();
}

Value FlameSeason::collectReward(int64_t level, int64_t item) {
    if (level < 1 || item < 1) return _request.refuse("no such reward");
    const Value reward = rewards()[level - 1][item - 1];
    if (!isDue(reward)) return _request.refuse("the reward is not due");
    const int64_t coins = takeReward(level, item, reward);
    _request.grant(Value::map({{"coins", coins}}));
    return reply().set("win", coins);
}

FlameSeason::Taken FlameSeason::takeRewards() {
    const Value track = rewards();
    Taken taken;
    for (int level = 1; level <= kTopLevel; ++level) {
        // The first missing item ends the level. The track was read once before the loop, and no
        // reward is visited twice.
        for (int item = 1; const Value& reward = track[level - 1][item - 1]; ++item) {
            if (!isDue(reward)) continue;
            taken.coins += takeReward(level, item, reward);
            ++taken.rewards;
        }
    }
    return taken;
}

Value FlameSeason::collectAll() {
    const Taken taken = takeRewards();
    // Rewards are counted, not coins, because a game brings no coins yet and still is one.
    if (taken.rewards == 0) return _request.refuse("no reward is due");
    _request.grant(Value::map({{"coins", taken.coins}}));
    return reply().set("win", taken.coins);
}

// Places shift when a game is erased, so the client names a game by its id.
int64_t FlameSeason::findGame(int64_t id) const {
    for (int64_t place = 0; const Value& game = _record["games"][place]; ++place)
        if (game["id"] == id) return place;
    return -1;
}

Value FlameSeason::collectGame(int64_t id, int64_t picks) {
    const int64_t place = findGame(id);
    // -1 stands for an unknown game as well as for an end that the game can't have.
    const int64_t coins = place < 0 ? -1 : flameGames::win(_record["games"][place], picks);
    if (coins < 0) return _request.refuse("no such game is open");
    _record.edit("games").erase(place);
    _request.grant(Value::map({{"coins", coins}}));
    return reply().set("win", coins);
}

Value FlameSeason::restartGame(int64_t id) {
    const int64_t place = findGame(id);
    if (place < 0 || !flameGames::hasFallen(_record["games"][place])) return _request.refuse("nobody has fallen");
    const Value old = _record["games"][place];
    if (!_request.pay(old["restart_chips"].asInt(), Money::Chips)) return _request.refuse("too few chips");
    // The new game has as many rolls and the same base as the old one. It also takes over the id
    // and the place, so the client can go on with it.
    Value game = flameGames::deal(flameGames::kReachTheTop, static_cast<int>(old["result"].size()),
                                  old["base_coins"].asInt(), _request.server.random());
    game.set("id", id);
    _record.edit("games").set(place, game);
    return reply().set("game", game);
}

// ---- Ranking ----

int FlameSeason::placing() const {
    // Players below the top level aren't ranked.
    if (level() < kTopLevel) return -1;
    // The placing counts from 0. On a tie he stands before the rival: with 9200 flames and 30
    // rivals just 9500 and 9350 are ahead, so he gets 2.
    int ahead = 0;
    while (ahead < rivalCount(_record) && rivalScore(_record, ahead) > _record["exp"].asInt()) ++ahead;
    return ahead;
}

Value FlameSeason::bandPrize(int band) const {
    static constexpr int kTimes[] = {500, 300, 200, 80, 20}, kChips[] = {200, 100, 50, 20, 0};
    Value prize = Value::map({{"coins", baseCoins() * kTimes[band]}});
    // The last band has no chips, and the entry is then left out.
    if (kChips[band] > 0) prize.set("chips", kChips[band]);
    return prize;
}

Value FlameSeason::ranking() const {
    const auto row = [](int place, int64_t score, const Value& name, int64_t avatar) {
        return Value::map({{"placing", place}, {"score", score}, {"facebook_name", name}, {"user_icon_id", avatar}});
    };
    Value reply = Value::map({{"ranks", Value::list()}, {"hall_of_fame", _record["hall_of_fame"]}});
    const int own = placing();
    if (own >= 0) reply.set("self", row(own, _record["exp"].asInt(), Account::kOwnName, _request.player().avatar()));
    // The player adds a row when he is ranked. Beyond the hundredth place he appears in `self`
    // alone.
    const int rows = std::min(kRankRows, rivalCount(_record) + (own >= 0 ? 1 : 0));
    for (int place = 0; place < rows; ++place) {
        // Behind the player the rivals move down by one: with his own place at 2, place 3 shows
        // rival 2.
        const int rival = own >= 0 && place > own ? place - 1 : place;
        // Computed from the rival's number, so a rival keeps his name and picture from one request
        // to the next: the first is "Guest 2311".
        const int id = 2311 + 577 * rival;
        const std::string name = fmt::format("Guest {}", id % 10'000);
        const Value each = place == own ? reply["self"] : row(place, rivalScore(_record, rival), name, id);
        reply.edit("ranks").push(each);
    }
    for (int band = 0; band < 5; ++band) {
        Value others = bandPrize(band);
        // Coins have a field of their own, so they are taken out of the prize beside them.
        const Value coins = others["coins"];
        others.erase("coins");
        reply.edit("bands").push(Value::map({{"coins", coins}, {"prize", others}}));
    }
    return reply;
}

}
