/*
 * Looks up what a VIP level is worth: its tier's names and colour, its row of the store tables,
 * the texts of each benefit and a multiplier by reward type. Levels count from 1 and tables from
 * 0, so each lookup shifts by one. The benefit rows are built from the store tables on the first
 * call and then kept, so those tables must be loaded by then, and a later change to them does not
 * reach the texts.
 */
#include "src/Hosts/Vip/VipTables.h"

#include "src/Common/Prices.h"
#include "src/Hosts/Vip/VipDetailControl.h"

#include <fmt/format.h>

namespace ravo {

namespace {

// The position is the level: BRONZE is 1 and HALL OF FAME is 7. A row put in between would move
// each tier after it up by one level.
constexpr VipTier kVipTiers[] = {
    {"BRONZE", "VIP.vip_name_1", {"BRONZE", "", 127, 127}, {"BRONZE", "", 275, 323}, {255, 114, 57}},
    {"SILVER", "VIP.vip_name_2", {"SILVER", "", 127, 127}, {"SI LVER", "", 275, 323}, {199, 229, 255}},
    {"GOLD", "VIP.vip_name_3", {"GOLD", "", 127, 127}, {"GOLD", "", 275, 323}, {253, 199, 52}},
    {"ELITE", "VIP.vip_name_4", {"ELITE", "", 127, 127}, {"ELITE", "", 275, 323}, {106, 229, 225}},
    {"ELITE PRO", "VIP.vip_name_5", {"ELITE", "PRO", 139, 139}, {"ELITE", "PRO", 286, 268}, {53, 118, 215}},
    {"EXECUTIVE ELITE",
     "VIP.vip_name_6",
     {"EXECUTIVE", "ELITE", 139, 139},
     {"EXECUTIVE", "ELITE", 286, 268},
     {163, 84, 214}},
    {"HALL OF FAME", "VIP.vip_name_7", {"HALL", "OF FAME", 139, 139}, {"HALL", "OF  FAME", 286, 268}, {163, 84, 214}},
};

/// The entry of a level, counted from 1, or null.
template <class Table>
auto* ofLevel(const Table& table, int level) {
    // std::ssize is signed, so the comparison with an int level stays signed. With seven entries,
    // level 7 gives index 6, while 0 and 8 give null.
    return level >= 1 && level <= std::ssize(table) ? &table[static_cast<size_t>(level - 1)] : nullptr;
}

// Reads one column of the boost rows for levels 1 to 8, so the result has eight texts, the last
// for the status boost level.
std::vector<std::string> statusBoostTexts(std::string_view benefit, std::string_view format) {
    std::vector<std::string> texts;
    for (int level = 1; level <= kMaxVipBoostLevel; ++level) {
        const double amount = vipStatusBoost(level)[benefit].asNumber();
        // fmt::runtime is needed because the format is a parameter and cannot be checked at
        // compile time. With "+{}%" an amount of 12.5 becomes "+12.5%".
        texts.push_back(fmt::format(fmt::runtime(format), amount));
    }
    return texts;
}

/// For benefits of things that this game does not have.
bool isAbsent() { return false; }

}

const VipTier* vipTier(int level) { return ofLevel(kVipTiers, level); }

// Level 1 reads row 0 and level 8 reads row 7. The level is not checked here, so what lies outside
// that range is answered by Value's own indexing.
const Value& vipStatusBoost(int boostLevel) { return storeTables()["VIP_STATUS_BOOST"][boostLevel - 1]; }

std::span<const VipBenefit> vip_rewards_config() {
    // Built before the rows because two of them copy it.
    static const std::vector<std::string> storeBonus = statusBoostTexts("store_bonus", "x{}");
    // The lists differ in length: those from the store tables have eight texts, most of the fixed
    // ones seven. Check the size before taking the text of level 8. The rows are static, so the
    // returned span stays valid.
    static const VipBenefit rows[] = {
        {"VIP.year_end_title",
         "VIP.year_end_tip",
         {"x 2.5", "x 2.6", "x 2.7", "x 2.9", "x 3.1", "x 3.3", "x 3.6"},
         [] { return VipDetailControl::getInstance().showVipKickOffInfo(); }},
        {"VIP.coin_deals", "VIP.coin_deals_desc", statusBoostTexts("coin_packages", "x{}")},
        {"VIP.vip_points", "VIP.vip_points_desc", statusBoostTexts("vip_points", "x{}")},
        {"VIP.slot_of_cash", "VIP.slot_of_cash_desc", statusBoostTexts("wheel_percent", "+{}%")},
        {"VIP.zarezovezu_bonus", "VIP.zarezovezu_bonus_desc", statusBoostTexts("pachinko_percent", "+{}%"), isAbsent},
        {"VIP.scratch_win", "VIP.scratch_win_desc", statusBoostTexts("scratch_percent", "+{}%")},
        {"VIP.free_coin_gifts",
         "VIP.free_coin_gifts_desc",
         {"5000", "50000", "200000", "500000", "1000000", "2000000", "5000000"},
         isAbsent},
        {"VIP.bonus_box", "VIP.bonus_box_desc", {"x1", "x5", "x10", "x25", "x50", "x100", "x200"}, isAbsent},
        {"VIP.store_bonus", "VIP.store_bonus_desc", storeBonus},
        {"VIP.inbox_daily_gift",
         "VIP.inbox_daily_gift_desc",
         {"37500", "3750000", "15000000", "60000000", "150000000", "450000000", "1500000000"},
         isAbsent},
        {"VIP.fan_page_gifts", "VIP.fan_page_gifts_desc", {"x1", "x5", "x20", "x40", "x100", "x200", "x500"}, isAbsent},
        {"VIP.bonus_voucher", "VIP.bonus_voucher_desc", {"8", "16", "25", "40", "60", "80", "150", "250"}, isAbsent},
        {"VIP.events_offers", "VIP.events_offers_desc", storeBonus, isAbsent},
    };
    return rows;
}

std::optional<double> vipMutiplier(VIP_REWARD_TYPE type, int boostLevel) {
    // Vectors, because the last row has eight factors and the others seven. At level 8 only
    // FAN_PAGE has an answer, 1000; the other types give an empty optional.
    static const std::vector<double> byType[] = {
        {1, 1.25, 1.5, 2, 3, 5, 1},           // STATUS_POINTS
        {1.1, 1.15, 1.3, 1.5, 1.6, 2, 1},     // LUMITRA_REWARD
        {1, 5, 20, 40, 100, 200, 500},        // REWARD_GIFT
        {1, 2, 3, 5, 7, 10, 1},               // LUMITRA_GIFT
        {1, 2, 3, 4, 5, 6, 1},                // PREMIUM_SIPPORT
        {1, 2, 20, 40, 100, 200, 500, 1000},  // FAN_PAGE
    };
    // The enum starts at 1, so a type is looked up like a level. REWARD_GIFT is 3 and takes the
    // third row; at boost level 4 that gives 40.
    const auto* row = ofLevel(byType, static_cast<int>(type));
    const double* factor = row ? ofLevel(*row, boostLevel) : nullptr;
    if (!factor) return {};
    return *factor;
}

}
