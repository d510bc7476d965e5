// The coupons in the store's list, and the records of the activities that hand them out. docs/protocol/catalogue.md.

#include "server/ActivityFeature.h"
#include "server/Feature.h"
#include "server/features/catalogue/CouponBook.h"
#include "server/features/catalogue/Packs.h"

namespace ravo::server {

namespace {

// Tells the client which coupons it may show, with ratios that come from CouponBook. Coupons of an
// activity go out as blocks, each with a view that turns the running skin into a record; those
// known by a number alone go through addUnnamedCouponBlocks. The store's info carries the book's
// whole list. The views just read the book, while a coupon won as a prize is written to it and
// sent back in the status sync.
Value couponRatioRecord(ActivityPlay& play) { return Value::map({{"ratio", CouponBook::ratios(play.name).front()}}); }

// One skin has a ratio for each of three kinds of purchase; the others take the plain record. That
// skin is also listed under "festival_store_coupon", where it gets the plain record too.
Value festivalCouponRecord(ActivityPlay& play) {
    if (play.name != "oktoberfest_coupon") return couponRatioRecord(play);
    const auto ratio = [&](std::string_view kind) { return CouponBook::ratios(play.name, kind).front(); };
    return Value::map(
        {{"store_ratio", ratio("store")}, {"chip_ratio", ratio("emerald")}, {"bank_ratio", ratio("piggy")}});
}

// Coupons are used in the order of the ratios. With one of three used, ratio_list holds the last
// two and ratio is the second. max_discount is the last entry however many are used, so the book
// must know at least one ratio for the skin.
Value multiCouponRecord(ActivityPlay& play) {
    const std::vector<int> ratios = CouponBook::ratios(play.name);
    Value left = Value::list();
    for (auto i = static_cast<size_t>(CouponBook(play.request).usedCount(play.name)); i < ratios.size(); ++i)
        left.push(ratios[i]);
    return Value::map({{"ratio_list", left}, {"ratio", left[0].asInt()}, {"max_discount", ratios.back()}});
}

// Unlike multiCouponRecord this sends all steps, used ones included, and points at the next with
// an index that starts at 1. After two uses it is 3; after the last it lies one past the end.
Value couponLadderRecord(ActivityPlay& play) {
    Value steps = Value::list();
    for (const int ratio : CouponBook::ratios(play.name)) steps.push(Value::map({{"ratio", ratio}}));
    return Value::map({{"coupon_index", CouponBook(play.request).usedCount(play.name) + 1},
                       {"reward", Value::map({{"coupon_list", steps}})}});
}

void addUnnamedCouponBlocks(Request& request, Value& reply) {
    constexpr std::pair<const char*, int> kBlocks[] = {{"general_coupon", 20023},
                                                       {"special_care_coupon", 21031},
                                                       {"special_care_store_coupon", 21031},
                                                       {"special_care_bank_coupon", 21034}};
    for (const auto& [key, id] : kBlocks) {
        const int ratio = CouponBook::unnamedRatio(id);
        // A block is told for each key even when its run is over, then with an empty value. Two
        // keys share one id, so they appear and vanish together.
        tellBlock(request, reply, "coupons", key,
                  packs::unnamedRun(request, id) ? Value::map({{"ratio", ratio}}) : Value());
    }
}

// Ties a key of the reply to the skins that fill it. An entry that names no view gets
// couponRatioRecord.
struct CouponBlock {
    std::string key;
    std::vector<std::string> skins;
    Value (*view)(ActivityPlay&) = couponRatioRecord;
};

}

void loadCoupons(Commands& commands) {
    const CouponBlock blocks[] = {
        {"festival_coupon", {"store_coupon_2", "store_coupon_3", "oktoberfest_coupon"}, festivalCouponRecord},
        {"festival_store_coupon",
         {"store_coupon", "store_coupon_2", "byd_store_coupon", "store_coupon_stamp", "atw_coupon",
          "oktoberfest_coupon", "badge_coupon", "australia_day_coupon", "st_patrick_coupon"}},
        {"abtest_multi_coupon", {"store_coupon_discount"}, multiCouponRecord},
        {"multi_level_coupon", {"christmas_coupon"}, multiCouponRecord},
        {"festival_bank_coupon", {"money_bank_coupon", "album_final_mb_coupon"}},
        {"festival_emerald_coupon", {"emerald_coupon", "emerald_special_coupon"}},
        {"festival_chips_bank_coupon", {"chips_bank_coupon"}},
        {"stamp_upgrade_show", {"stamp_coupon"}},
        {"new_user_coupon_activity_43022", {"beginner_coupon"}, couponLadderRecord},
    };
    // A purchase can use up a coupon, so the blocks also go out with collect_store and not just at
    // login and keepalive.
    for (const CouponBlock& block : blocks)
        ActivityFeature(commands, block.skins).addBlock(block.key, {"login", "keepalive", "collect_store"}, block.view);
    for (const char* reply : {"login", "keepalive"}) commands.join(reply, addUnnamedCouponBlocks);
    // These skins share one block and the ladder view, and are told in status_sync where the
    // blocks above are told in collect_store.
    ActivityFeature starterPack(
        commands, {"archer_gift", "bingo_gift", "blast_pack", "coin_mania_gift", "cooking_pack", "journey_gift",
                   "makeover_pack", "mow_coupon", "rocket_pack", "tower_coupon"});
    starterPack.addBlock("b_system_starter_pack", {"login", "keepalive", "status_sync"}, couponLadderRecord);

    Feature store(commands, "store");
    store.addStoreInfo([](Request& request, Value& info) {
        tellBlock(request, info, "store", "coupons", CouponBook(request).list());
    });
    // Each prize field of the book becomes a prize kind, so a grant that contains the field adds
    // coupons. The field is captured by value because the handler outlives this loop.
    for (const CouponBook::Prize& prize : CouponBook::prizes())
        store.addPrizeKind(prize.field, [field = prize.field](Request& request, const Value& count, Value&) {
            CouponBook book(request);
            book.addWon(field, count.asInt());
            // The list is read after addWon, so the client learns of the new coupon with this very
            // reply.
            request.statusSync.set("coupons", book.list());
        });
}

}
