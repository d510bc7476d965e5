/*
 * Works out which coupons a player holds from three sources: named activities that run, unnamed
 * activities that run, and coupons he has won. held builds that list from the tables, the calendar
 * and the record "coupons"; list shows it by kind, and redeem searches it for the coupon of the
 * receipt. Nothing stores an activity's coupon as such, only how often it was used in which run,
 * so availability follows from the calendar and that count. Won coupons are plain counters.
 */
#include "server/features/catalogue/CouponBook.h"

#include "server/GameServer.h"
#include "server/features/catalogue/Packs.h"

#include <algorithm>

namespace ravo::server {

namespace {

// One coupon of an activity. The length of `ratios` is the number of uses in a run, and the n-th
// use pays the n-th ratio. `type` is also the key under which uses are counted in the record, so
// changing it would lose the counts of a run in progress.
struct ActivityCoupon {
    std::string_view activity, kind;
    int type;
    std::vector<int> ratios;
    int multiStoreType = 0;  ///< it is a "multi_store" coupon of this type unless the run's `prize_type` is "all"
};

// An activity may have several rows, one for each kind. Their order matters: ratios without a kind
// and the public usedCount take the first, which for "birthday_coupon" is the store's.
const std::vector<ActivityCoupon>& activityCoupons() {
    static const std::vector<int> kStarterRatios = {50, 80, 100, 150};
    static const std::vector<ActivityCoupon> kCoupons = {
        {"store_coupon", "store", 62, {50}},
        {"store_coupon_2", "store", 79, {100}, 80},
        {"store_coupon_3", "store", 7, {75}},
        {"badge_coupon", "store", 34, {50}},
        {"australia_day_coupon", "store", 38, {50}},
        {"st_patrick_coupon", "store", 63, {50}},
        {"beginner_coupon", "store", 71, {100, 200, 300}},
        {"byd_store_coupon", "store", 8, {50}, 84},
        {"store_coupon_stamp", "store", 11, {50}, 85},
        {"atw_coupon", "store", 30, {50}, 86},
        {"store_coupon_discount", "multi_store", 70, {40, 80, 120}},
        {"christmas_coupon", "multi_store", 78, {50, 100}},
        {"stamp_coupon", "store_stamp", 1000, {50}},
        {"money_bank_coupon", "piggy", 9, {50}},
        {"newuser_mb_coupon", "piggy", 60, {100}},
        {"album_final_mb_coupon", "piggy", 64, {50}},
        {"byd_money_bank_coupon", "piggy", 66, {50}},
        {"atw_money_bank_coupon", "piggy", 69, {50}},
        {"balloon_fiesta_coupon", "piggy", 74, {50}},
        {"thanksgiving_mb_coupon", "piggy", 76, {50}},
        {"chips_bank_coupon", "chips_bank", 52, {50}},
        {"emerald_coupon", "emerald", 67, {50}},
        {"emerald_special_coupon", "emerald", 77, {100}},
        {"oktoberfest_coupon", "store", 31, {60}},
        {"oktoberfest_coupon", "emerald", 53, {40}},
        {"oktoberfest_coupon", "piggy", 61, {30}},
        {"birthday_coupon", "store", 41, {100}},
        {"birthday_coupon", "piggy", 42, {50}},
        {"birthday_coupon", "emerald", 43, {50}},
        {"archer_gift", "store", 22, kStarterRatios},
        {"bingo_gift", "store", 20, kStarterRatios},
        {"blast_pack", "store", 1001, kStarterRatios},
        {"coin_mania_gift", "store", 75, kStarterRatios},
        {"cooking_pack", "store", 15, kStarterRatios},
        {"journey_gift", "store", 26, kStarterRatios},
        {"makeover_pack", "store", 1002, kStarterRatios},
        {"mow_coupon", "store", 1003, kStarterRatios},
        {"rocket_pack", "store", 13, kStarterRatios},
        {"tower_coupon", "store", 1004, kStarterRatios},
    };
    return kCoupons;
}

constexpr CouponBook::Prize kCouponPrizes[] = {
    {"coupon_store", "store", 1}, {"coupon_money_bank", "piggy", 2}, {"coupon_emerald", "emerald", 29}};
constexpr int kWonCouponRatio = 25;

constexpr CouponBook::Unnamed kUnnamedCoupons[] = {
    {20023, "store", 1010, 40}, {21031, "store", 1011, 80}, {21034, "piggy", 1012, 60}};

CouponGoods goodsOfKind(std::string_view kind) {
    if (kind == "piggy") return CouponGoods::MoneyBank;
    if (kind == "chips_bank") return CouponGoods::EmeraldBank;
    // "store", "multi_store" and "store_stamp" all end up as Coins, and so would a new kind that
    // is not named here.
    return kind == "emerald" ? CouponGoods::Chips : CouponGoods::Coins;
}

}

/// No two rows share a type, so that it serves as the coupon's id. Coupons that were won are alike, and share theirs.
struct CouponBook::Held {
    // `cid` is what the receipt names and what uses are counted under; `type` differs from it only
    // for a coupon turned into "multi_store".
    std::string_view kind;
    int cid, type, ratio;
    ActivityRun run = {};
    const char* prizeField = nullptr;  ///< of one that was won
};

std::span<const CouponBook::Prize> CouponBook::prizes() { return kCouponPrizes; }

int CouponBook::unnamedRatio(int activityId) {
    const auto* row = std::ranges::find(kUnnamedCoupons, activityId, &Unnamed::activityId);
    // An id that is not in the table gives 0, so 21031 yields 80 and an unknown one nothing.
    return row == std::end(kUnnamedCoupons) ? 0 : row->ratio;
}

std::vector<int> CouponBook::ratios(std::string_view activity, std::string_view kind) {
    for (const ActivityCoupon& row : activityCoupons())
        if (row.activity == activity && (kind.empty() || row.kind == kind)) return row.ratios;
    return {};
}

int64_t CouponBook::usedCount(int64_t cid, int64_t run) const {
    const Value& used = _request.record("coupons")["used"][cid];
    // A count belongs to the run that started at the stored time. When a new run begins the times
    // differ and the count reads as 0, so nothing has to be reset. The default of -1 keeps a
    // missing entry from matching a start of 0.
    return used["run"].asInt(-1) == run ? used["count"].asInt() : 0;
}

int64_t CouponBook::usedCount(std::string_view activity) const {
    const auto row = std::ranges::find(activityCoupons(), activity, &ActivityCoupon::activity);
    const std::optional<ActivityRun> run = PlayersCalendar(_request).find(activity);
    // The run and the row are both checked before either is read; an activity that doesn't run
    // counts as unused.
    return run && row != activityCoupons().end() ? usedCount(row->type, run->start) : 0;
}

std::vector<CouponBook::Held> CouponBook::held() const {
    std::vector<Held> coupons;
    for (const ActivityCoupon& row : activityCoupons()) {
        const std::optional<ActivityRun> run = PlayersCalendar(_request, _time).find(row.activity);
        if (!run) continue;
        const auto used = static_cast<size_t>(usedCount(row.type, run->start));
        // After two uses of "archer_gift" the index is 2 and the ratio 100; after four the list is
        // exhausted and the coupon is gone until the next run.
        if (used >= row.ratios.size()) continue;
        const bool isMulti = row.multiStoreType && run->fields["prize_type"] != "all";
        // As "multi_store", "store_coupon_2" is shown with type 80 but keeps cid 79, so its uses
        // are counted in one place whatever the run's `prize_type` is.
        coupons.push_back({isMulti ? "multi_store" : row.kind, row.type, isMulti ? row.multiStoreType : row.type,
                           row.ratios[used], *run});
    }
    for (const Unnamed& row : kUnnamedCoupons) {
        const std::optional<ActivityRun> run = packs::unnamedRun(_request, row.activityId, _time);
        // These have a single ratio, so one use in the run ends them.
        if (run && usedCount(row.type, run->start) == 0)
            coupons.push_back({row.kind, row.type, row.type, row.ratio, *run});
    }
    // A counter of 3 gives three equal entries with the same cid.
    for (const Prize& prize : kCouponPrizes)
        for (int64_t left = _request.record("coupons")["won"][prize.field].asInt(); left > 0; --left)
            coupons.push_back({prize.kind, prize.type, prize.type, kWonCouponRatio, {}, prize.field});
    return coupons;
}

Value CouponBook::list() const {
    // Starting from no value lets a player without a record get none, unless an activity's coupon
    // turns it into a map below.
    Value byKind = _request.record("coupons").empty() ? Value() : Value::map();
    for (const Held& coupon : held()) {
        Value record = Value::map({{"cid", coupon.cid}, {"type", coupon.type}, {"ratio", coupon.ratio}});
        // A won coupon belongs to no run, so it has neither an activity nor an end.
        if (!coupon.prizeField) record.set("activity_id", coupon.run.id).set("end_ts", coupon.run.end);
        byKind.edit(coupon.kind).push(std::move(record));
    }
    return byKind;
}

int CouponBook::redeem(CouponGoods goods) {
    for (const Held& coupon : held()) {
        // The coupon must fit the goods as well as the id: a "piggy" coupon sent with a purchase
        // of coins is passed over. As held leaves out used and ended coupons, those can't match
        // either.
        if (_request.data["coupon_id"] != coupon.cid || goodsOfKind(coupon.kind) != goods) continue;
        if (coupon.prizeField) {
            addWon(coupon.prizeField, -1);
        } else {
            // The count starts from this run's uses, so the first use in a new run overwrites the
            // old run's entry with 1.
            const Value used =
                Value::map({{"run", coupon.run.start}, {"count", usedCount(coupon.cid, coupon.run.start) + 1}});
            _request.record("coupons").edit("used").set(std::to_string(coupon.cid), used);
        }
        return coupon.ratio;
    }
    return 0;
}

// A negative count takes coupons away. There is no floor here; redeem passes -1 only for a coupon
// that held has just found with a counter above 0.
void CouponBook::addWon(const std::string& field, int64_t count) {
    Value& won = _request.record("coupons").edit("won").edit(field);
    won = won.asInt() + count;
}

}
