#include "src/Hosts/Vip/VipTables.h"

#include "src/Hosts/Vip/VipDetailControl.h"

namespace ravo {

namespace {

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

constexpr VipStatusBoost status_boost_data[] = {
    {1, 1, 10, 10, 1, 10},  {1.5, 2, 15, 15, 2, 15},    {2.5, 3, 30, 30, 4, 30},    {4, 4, 50, 50, 7, 50},
    {7, 5, 60, 60, 10, 60}, {10, 6, 100, 100, 20, 100}, {20, 7, 150, 150, 50, 150}, {40, 8, 220, 220, 100, 220},
};

/// The entry of a level, counted from 1, or null.
template <class Table>
auto* ofLevel(const Table& table, int level) {
    return level >= 1 && level <= std::ssize(table) ? &table[static_cast<size_t>(level - 1)] : nullptr;
}

}

const VipTier* vipTier(int level) { return ofLevel(kVipTiers, level); }

const VipStatusBoost* vipStatusBoost(int boostLevel) { return ofLevel(status_boost_data, boostLevel); }

std::span<const VipBenefit> vip_rewards_config() {
    using Texts = std::vector<std::string_view>;
    static const Texts gameBonus{"+10%", "+15%", "+30%", "+50%", "+60%", "+100%", "+150%"};
    static const Texts storeBonus{"x1", "x2", "x4", "x7", "x10", "x20", "x50"};
    static const VipBenefit rows[] = {
        {.name = "VIP.year_end_title",
         .description = "VIP.year_end_tip",
         .rewards = {"x 2.5", "x 2.6", "x 2.7", "x 2.9", "x 3.1", "x 3.3", "x 3.6"},
         .show_func = [] { return VipDetailControl::getInstance().showVipKickOffInfo(); }},
        {"VIP.coin_deals", "VIP.coin_deals_desc", {"x1", "x1.5", "x2.5", "x4", "x7", "x10", "x20"}},
        {.name = "VIP.vip_points",
         .description = "VIP.vip_points_desc",
         .rewards = {"x1", "x2", "x3", "x4", "x5", "x6", "x7"},
         .boosted = {"x2", "x4", "x6", "x8", "x10", "x12", "x14"}},
        {"VIP.slot_of_cash", "VIP.slot_of_cash_desc", gameBonus},
        {"VIP.zarezovezu_bonus", "VIP.zarezovezu_bonus_desc", gameBonus},
        {"VIP.scratch_win", "VIP.scratch_win_desc", gameBonus},
        {"VIP.free_coin_gifts",
         "VIP.free_coin_gifts_desc",
         {"5000", "50000", "200000", "500000", "1000000", "2000000", "5000000"}},
        {"VIP.bonus_box", "VIP.bonus_box_desc", {"x1", "x5", "x10", "x25", "x50", "x100", "x200"}},
        {"VIP.store_bonus", "VIP.store_bonus_desc", storeBonus},
        {"VIP.inbox_daily_gift",
         "VIP.inbox_daily_gift_desc",
         {"37500", "3750000", "15000000", "60000000", "150000000", "450000000", "1500000000"}},
        {"VIP.fan_page_gifts", "VIP.fan_page_gifts_desc", {"x1", "x5", "x20", "x40", "x100", "x200", "x500"}},
        {"VIP.bonus_voucher", "VIP.bonus_voucher_desc", {"8", "16", "25", "40", "60", "80", "150", "250"}},
        {"VIP.events_offers", "VIP.events_offers_desc", storeBonus},
    };
    return rows;
}

std::optional<double> vipMutiplier(VIP_REWARD_TYPE type, int boostLevel) {
    static const std::vector<double> byType[] = {
        {1, 1.25, 1.5, 2, 3, 5, 1},           // STATUS_POINTS
        {1.1, 1.15, 1.3, 1.5, 1.6, 2, 1},     // LUMITRA_REWARD
        {1, 5, 20, 40, 100, 200, 500},        // REWARD_GIFT
        {1, 2, 3, 5, 7, 10, 1},               // LUMITRA_GIFT
        {1, 2, 3, 4, 5, 6, 1},                // PREMIUM_SIPPORT
        {1, 2, 20, 40, 100, 200, 500, 1000},  // FAN_PAGE
    };
    const auto* row = ofLevel(byType, static_cast<int>(type));
    const double* factor = row ? ofLevel(*row, boostLevel) : nullptr;
    if (!factor) return {};
    return *factor;
}

}
