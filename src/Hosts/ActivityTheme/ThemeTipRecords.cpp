/*
 * Remembers in the local settings which bubbles have shown, and holds the stored stamps against
 * serverDay() to see whether they still count. Nothing is cleaned up at midnight: outdated records
 * are ignored or replaced when next used. For the pop orders, refreshEnterThemeKey() should run
 * before getTipShow() asks, and refreshKey() records what was shown.
 */
#include "src/Hosts/ActivityTheme/ThemeTipRecords.h"

#include "src/Common/ServerClock.h"
#include "src/Common/libMM.h"
#include "src/Hosts/ActivityTheme/ActivityThemeConfig.h"
#include "src/Model/User.h"

#include <fmt/format.h>
#include <algorithm>

namespace ravo {

namespace {

constexpr int kTipVisitsPerDay = 2;
constexpr std::string_view kFirstTipsKey = "enter_theme_tip_sign";
constexpr std::string_view kLastShowKey = "last_show_tip_ts";

int64_t serverDay() { return static_cast<int64_t>(User::getInstance().getLastDayTs()); }
std::string tipDayKey(std::string_view id) { return fmt::format("{}_theme_tip_ts", id); }
std::string tipCountKey(std::string_view id) { return fmt::format("{}_theme_tip_count", id); }
std::string shownOrdersKey() { return fmt::format("show_tip_order_list{}", User::getInstance().user_id); }

int64_t tipCountToday(std::string_view id) {
    // A count stamped on another day reads as 0: after 2 visits yesterday, today's first update
    // writes 1.
    return libMM::getIntegerForKey(tipDayKey(id)) == serverDay() ? libMM::getIntegerForKey(tipCountKey(id)) : 0;
}

Value getEnterThemeKey() {
    // Text that doesn't parse to a list counts as no orders shown.
    const Value orders = json::parse(libMM::getStringForKey(shownOrdersKey()));
    return orders.isList() ? orders : Value::list();
}

void setEnterThemeKey(const Value& orders) { libMM::setStringForKey(shownOrdersKey(), json::write(orders)); }

}

bool ThemeTipRecords::isThemeTipCountEnable(std::string_view id) const { return tipCountToday(id) < kTipVisitsPerDay; }

void ThemeTipRecords::updateThemeTipCount(std::string_view id) {
    if (!_tipShowedId.emplace(id).second) return;
    // The count must be written before the day. The other way round, yesterday's 2 would pass for
    // today's and become 3.
    libMM::setIntegerForKey(tipCountKey(id), tipCountToday(id) + 1);
    libMM::setIntegerForKey(tipDayKey(id), serverDay());
}

bool ThemeTipRecords::claimFirstTip(std::string_view key) {
    Value shown = json::parse(libMM::getStringForKey(kFirstTipsKey, "[]"));
    // The stored day covers all keys, so a new day drops them together.
    if (shown["cur_server_day"] != Value(serverDay())) shown = Value::map({{"cur_server_day", serverDay()}});
    if (key.empty() || shown.has(key)) return false;
    libMM::setStringForKey(kFirstTipsKey, json::write(shown.set(key, true)));
    return true;
}

void ThemeTipRecords::addEnterThemeShowTip(std::string_view id) {
    if (std::ranges::find(_enterThemeShowList, id) == _enterThemeShowList.end()) _enterThemeShowList.emplace_back(id);
}

void ThemeTipRecords::refreshEnterThemeKey() {
    // This key holds a time, not a day stamp, hence the smaller-than: with a day stamp of 1000, a
    // last show at 900 empties the list and one at 1500 keeps it.
    if (libMM::getIntegerForKey(kLastShowKey) < serverDay()) setEnterThemeKey(Value::list());
}

ThemeTipRecords::TipShow ThemeTipRecords::getTipShow(std::string_view id) const {
    std::set<int64_t> shown;
    for (const Value& order : getEnterThemeKey().items()) shown.insert(order.asInt());
    const int own = getTipPopOrder(id);
    const auto goesFirst = [&](const std::string& other) {
        // With own order 5 and a waiting id of order 3, the answer is no until 3 has been shown.
        // An id of the same order doesn't block, so the asker may be in the list itself.
        const int order = getTipPopOrder(other);
        return order < own && !shown.contains(order);
    };
    return {!shown.contains(own) && std::ranges::none_of(_enterThemeShowList, goesFirst), own};
}

void ThemeTipRecords::refreshKey(int order) {
    _enterThemeShowList.clear();
    setEnterThemeKey(getEnterThemeKey().push(order));
    libMM::setIntegerForKey(kLastShowKey, static_cast<int64_t>(getServerTime() / 1000));
}

}
