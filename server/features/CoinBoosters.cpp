// The coin booster offers. docs/protocol/store-deals.md.

#include "server/features/catalogue/Packs.h"
#include "server/features/deals/Deals.h"
#include "server/features/inbox/InboxGifts.h"

#include <algorithm>

namespace ravo::server {

namespace coinBoosters {
namespace {

using namespace deals;

// The percentage is added to the full price's worth, so 0 leaves the coins as they are.
// Multiplying first limits the rounding: 999 coins with 50 percent give 1498.
int64_t boosted(int64_t coins, int64_t percent) { return coins * (100 + percent) / 100; }

// ---- Five packages and a chest. A player's record: {index, waiting}. ----

struct Package {
    double price;   ///< 0: free
    int mostBoost;  ///< percent
};
// The position in this table is both the player's index and the slot of the offer. Moving a row
// changes what a stored index means. The free package sits behind the first bought one.
constexpr Package kPackages[] = {{1.99, 100}, {0, 0}, {4.99, 150}, {9.99, 200}, {19.99, 300}};
constexpr int kPackageCount = std::size(kPackages);

// The logic below is common to both offers, and these fields hold what differs. addOffer() keeps
// references to an offer in its handlers, so an Offer has to outlive them, as the two constants
// do.
struct Offer {
    Skins skins;
    int id;
    std::string type;  ///< of its purchases, and the key of its record
    std::string freeCommand, chestCommand;
};
const Offer kChestOffer{{"coin_booster_offer", "cbo_halloween", "byd_cbo", "birthday_cbo_single"},
                        20027,
                        "dreamy_deals",
                        "dreamy_deals_free_purchase",
                        "dreamy_deals_chest_collect"};
const Offer kCommonOffer{{"atw_coin_boost_offer"},
                         23011,
                         "dreamy_deals_pay",
                         "dreamy_deals_new_free_purchase",
                         "dreamy_deals_new_chest_collect"};

Value chestPrize(ActivityPlay& play) { return prizeWorth(play.request, 10, 200); }
/// One that waits stays what it was, though the purchase may have raised his VIP tier.
Value shownChest(ActivityPlay& play) {
    const WaitingResult chest(play.state);
    return chest.count() > 0 ? chest.shown() : chestPrize(play);
}
Value freePrize(ActivityPlay& play) { return prizeWorth(play.request, 0.5); }

/// Null after the last.
const Package* nextPackage(const ActivityPlay& play) {
    // Both ends are checked, so a stored index outside the table gives null and is never used to
    // reach into it.
    const int64_t index = play.state["index"].asInt();
    return index >= 0 && index < kPackageCount ? &kPackages[index] : nullptr;
}

// The index rises first, and the chest is put down when no package is left, at index 5. The
// callers stop on a null package before they get here, so finishing the offer brings one chest and
// not more.
void takePackage(ActivityPlay& play) {
    packs::count(play.state, "index", 1);
    if (!nextPackage(play)) WaitingResult(play.state).put(chestPrize(play));
}

Value offerStatus(ActivityPlay& play, const Offer& offer) {
    Value record =
        Value::map({{"index", play.state["index"].asInt()}, {"chest", WaitingResult(play.state).count() > 0 ? 1 : 0}});
    for (int slot = 0; slot < kPackageCount; ++slot) {
        // The list has an entry for each package, including those already taken; "index" tells the
        // client where he stands. The free one is shown as its prize, without an offer record.
        const auto [price, mostBoost] = kPackages[slot];
        Value package = freePrize(play);
        if (price > 0)
            package = offerRecord(play.request, offer.id, price, slot)
                          .set("coins", packCoins(play.request, price))
                          .set("max_ratio", mostBoost);
        record.edit("sale_list").push(package);
    }
    return record;
}

/// A package that is bought out of turn gives plain coins.
void sellPackage(ActivityPlay& play, Sale& sale, const Offer& offer) {
    const Package* package = nextPackage(play);
    // The slot has to be the player's current position and the price has to match too. Otherwise
    // the function returns before it touches the sale or the index.
    if (!package || sale.slot != package - kPackages || sale.price != package->price) return;
    // The boost is drawn in steps of ten, from about half of the maximum up to it. A maximum of
    // 100 gives 50 to 100. One of 150 gives 70 to 150, since 150 / 20 is rounded down to 7.
    const int64_t boost = 10 * play.request.server.random().whole(package->mostBoost / 20, package->mostBoost / 10);
    sale.type = offer.type;
    sale.coins = boosted(packCoins(play.request, sale.price), boost);
    sale.fields.set("boost_ratio", boost);
    takePackage(play);
}

/// Out of turn it is answered without a reward.
Value takeFreePackage(ActivityPlay& play, const Offer& offer) {
    const Package* package = nextPackage(play);
    if (!package || package->price > 0) return Value::map();
    // The index moves before the reply is built, so the status in it already points to the next
    // package.
    takePackage(play);
    return Value::map({{"reward", play.request.grant(freePrize(play))}, {offer.type, offerStatus(play, offer)}});
}

/// The free package behind a bought one.
Value takeOwedPackage(ActivityPlay& play) {
    const Package* package = nextPackage(play);
    // The free package is at index 1, which is reached only by buying the first one. Taking it
    // moves the index to a package with a price, so a second call owes nothing.
    if (!package || package == kPackages || package->price > 0) return {};
    takePackage(play);
    return freePrize(play);
}

ActivityFeature addOffer(Commands& commands, const Offer& offer) {
    ActivityFeature feature(commands, offer.skins);
    feature.owes(takeOwedPackage);
    // The handlers hold the offer by reference and run long after this function has returned. A
    // temporary Offer must not be passed in.
    feature.addBlock(offer.type, {"store_info"}, [&offer](ActivityPlay& play) { return offerStatus(play, offer); });
    feature.sell(offer.id, [&offer](ActivityPlay& play, Sale& sale) { sellPackage(play, sale, offer); });
    feature.add(offer.freeCommand, [&offer](ActivityPlay& play) { return takeFreePackage(play, offer); });
    // The chest waits in the record after the last package, so collecting it does not depend on
    // the offer still running.
    feature.addAnyTime(offer.chestCommand,
                       [](ActivityPlay& play) { return WaitingResult(play.state).collect(play.request); });
    return feature;
}

void addOffers(Commands& commands) {
    ActivityFeature chest = addOffer(commands, kChestOffer);
    chest.showsResults();
    // The key contains the id of the run, which is known only once a play is open. That is why
    // these replies are joined by hand instead of through addBlock().
    for (const char* reply : {"login", "keepalive", "collect_store"})
        chest.join(reply, [](ActivityPlay& play, Value& data) {
            data.set("coin_booster_offer_" + std::to_string(play.run.id), shownChest(play));
        });
    // The record is opened at any time here, so a login also tells of a chest left from an offer
    // that has ended.
    commands.join("login", [](Request& request, Value& reply) {
        if (WaitingResult(ActivityFeature::openAnyTime(request, kChestOffer.skins).state).count() > 0)
            reply.set("dreamy_deals_chest", 1);
    });
    // While the offer runs its page has the chest.
    commands.join("collect_store", [](Request& request, Value& reply) {
        const ActivityPlay play = ActivityFeature::openAnyTime(request, kChestOffer.skins);
        if (!play.isOn() && WaitingResult(play.state).count() > 0) reply.set("dreamy_deals_chest", 1);
    });
    // Its card leaves the lobby with the last package, and no login tells of its chest.
    inbox::addResults(commands, kCommonOffer.skins.front());
    addOffer(commands, kCommonOffer)
        .addBlock("coin_booster_offer_new_23011", {"login", "keepalive", "collect_store"}, [](ActivityPlay& play) {
            return Value::map({{"reward", shownChest(play)}});
        });
}

// ---- The star deluxe offers. A player's record: {star, taken}. ----

struct StarTier {
    double price;
    int boost, stars;
};
constexpr StarTier kStarTiers[] = {{2.99, 50, 15}, {9.99, 100, 50}, {19.99, 150, 110}};
// The last target has to equal kFullBar: takeStarPrizes() checks against the target but subtracts
// the full bar.
constexpr int kStarTargets[] = {30, 60, 100};
constexpr int kFullBar = 100;

// A tenth of the target is the prize's worth, so 30 stars ask prizeWorth() for 3 and a full bar
// for 10.
Value starPrize(ActivityPlay& play, int target) { return prizeWorth(play.request, target / 10.0); }

Value oneTargetStatus(ActivityPlay& play) {
    return Value::map(
        {{"star", play.state["star"].asInt()}, {"target", kFullBar}, {"prize", starPrize(play, kFullBar)}});
}

Value threeTargetStatus(ActivityPlay& play) {
    Value record = Value::map({{"star", play.state["star"].asInt()}});
    int64_t place = 0;
    for (const int target : kStarTargets) {
        record.edit("target").push(target);
        // Prizes are taken in order, so one count is enough for all of them. With two taken the
        // flags are 1, 1, 0.
        record.edit("has_reward").push(place++ < play.state["taken"].asInt() ? 1 : 0);
        record.edit("prize_list").push(starPrize(play, target));
    }
    return record;
}

/// None while the bar is not full.
Value takeFullBar(ActivityPlay& play) {
    if (play.state["star"].asInt() < kFullBar) return {};
    // One bar is subtracted and the rest stays: 130 stars give a prize and leave 30.
    packs::count(play.state, "star", -kFullBar);
    return starPrize(play, kFullBar);
}

Value collectFullBar(ActivityPlay& play) {
    // Both star offers register the same command. A request with an index is the form that
    // collectStarPrizes() reads, so this one gives an empty answer instead of a refusal.
    if (play.request.data.has("index")) return {};
    const Value prize = takeFullBar(play);
    if (!prize) return play.request.refuse("the bar is not full");
    return play.request.grant(prize).set("cbo_deluxe_status", oneTargetStatus(play));
}

/// All prizes up to that one, from 1; none when it is not due. After the third the surplus begins a new bar.
Value takeStarPrizes(ActivityPlay& play, int64_t last) {
    const int64_t taken = std::max<int64_t>(play.state["taken"].asInt(), 0);
    // The order of the tests protects the table. The count taken is at least 0, so past the first
    // two tests "last" lies between 1 and 3, and only then is the target looked up.
    if (last <= taken || last > std::ssize(kStarTargets) || play.state["star"].asInt() < kStarTargets[last - 1])
        return {};
    Sale sum;
    // With 110 stars and none taken, asking for the second prize pays those for 30 and 60 together
    // and leaves the stars alone.
    for (int64_t place = taken; place < last; ++place) sum.addBonus(starPrize(play, kStarTargets[place]));
    // The remainder turns 3 into 0, so the third prize starts the count again. With 110 stars the
    // next bar then begins at 10.
    play.state.set("taken", last % std::ssize(kStarTargets));
    if (last == std::ssize(kStarTargets)) packs::count(play.state, "star", -kFullBar);
    return sum.bonus;
}

Value collectStarPrizes(ActivityPlay& play) {
    const Value prize = takeStarPrizes(play, play.request.data["index"].asInt());
    if (!prize) return play.request.refuse("that prize is not due");
    return play.request.grant(prize).set("cbo_deluxe_status_three", threeTargetStatus(play));
}

Value takeNextStarPrize(ActivityPlay& play) {
    // Asking for one prize at a time lets the loop in addStarOffer() run across bars. With 130
    // stars it pays all three, begins a new bar with 30, pays its first prize and stops before 60.
    return takeStarPrizes(play, std::max<int64_t>(play.state["taken"].asInt(), 0) + 1);
}

Value starProducts(ActivityPlay& play, int offer) {
    Value products = Value::list();
    for (const auto& [price, boost, stars] : kStarTiers)
        products.push(offerRecord(play.request, offer, price)
                          .set("coins", boosted(packCoins(play.request, price), boost))
                          .set("balloon_bonus_ratio", boost)
                          .set("star", stars));
    return products;
}

void sellStars(ActivityPlay& play, Sale& sale) {
    const StarTier* tier = std::ranges::find(kStarTiers, sale.price, &StarTier::price);
    // A price that is in no tier leaves the sale as it was and adds no stars.
    if (tier == std::end(kStarTiers)) return;
    sale.type = "activity";
    sale.coins = boosted(packCoins(play.request, sale.price), tier->boost);
    packs::count(play.state, "star", tier->stars);
}

// The two variants differ in the functions passed in: one bar with a single prize, or one with
// three. The products, the sale and the star count are common to both.
void addStarOffer(ActivityFeature feature, int offer, const char* key, Value (*status)(ActivityPlay&),
                  Value (*collect)(ActivityPlay&), Value (*takeNextPrize)(ActivityPlay&)) {
    // The loop ends because each prize either lowers the stars or raises the count taken. Whatever
    // is left is below the next target.
    feature.owes([takeNextPrize](ActivityPlay& play) {
        Sale sum;
        while (const Value prize = takeNextPrize(play)) sum.addBonus(prize);
        return sum.bonus;
    });
    // Stars that have not earned a prize are kept along with the count taken. Their worth follows
    // the prize scale, so 30 stars count as 3.
    feature.keeps({"star", "taken"},
                  [](ActivityPlay& play) { return starPrize(play, static_cast<int>(play.state["star"].asInt())); });
    feature.addBlock(key, {"login", "keepalive"}, status);
    feature.addBlock("cbo_deluxe", {"store_info"}, [offer](ActivityPlay& play) { return starProducts(play, offer); });
    feature.sell(offer, sellStars);
    // Purchases are checked by offer, so that another one does not put this status into its reply.
    // The key is held as a plain pointer, which is enough for the string literals passed in below.
    feature.onPurchase([offer, key, status](ActivityPlay& play, Sale& sale, Value& reply) {
        if (sale.offer == offer) reply.set(key, status(play));
    });
    feature.add("collect_cbo_deluxe_star", collect);
}

}
}

void loadCoinBoosters(Commands& commands) {
    using namespace coinBoosters;
    addOffers(commands);
    // The braces build the feature in place, and addStarOffer() takes it by value. The functions
    // have to belong to the same variant as the key, because the collect functions write their
    // status under a fixed key of their own.
    addStarOffer({commands, {"generic_cbo", "stamp_cbo", "byd_cbo_deluxe", "birthday_cbo"}}, 20059, "cbo_deluxe_status",
                 oneTargetStatus, collectFullBar, takeFullBar);
    addStarOffer({commands, {"atw_cbo"}}, 23014, "cbo_deluxe_status_three", threeTargetStatus, collectStarPrizes,
                 takeNextStarPrize);
}

}
