#pragma once
// The returning player's quest as the server has told it: missions by day, boxes for their points, a daily prize. Days
// and boxes count from 1. Without a record every query answers as for an empty one.

#include "engine/base/Value.h"

namespace ravo {

class WelcomeHomeRecord {
public:
    enum State { kInProgress, kDue, kCollected };  ///< of a mission or a box

    /// Takes the fields of a reply's `welcome_home` (first version) or `welcome_home_new`. False when it has neither.
    bool merge(const Value& reply);
    const Value& operator[](std::string_view field) const { return _data[field]; }
    void set(std::string_view field, Value value) { _data.set(field, std::move(value)); }
    Value take(std::string_view field);

    bool isV1() const { return _version == 1; }
    bool isV2() const { return _version == 2; }
    int64_t endTime() const { return _data["end_ts"].asInt(); }
    int64_t leftTime() const;
    bool isAvailable() const { return leftTime() > 0; }
    int guideStep() const { return static_cast<int>(_data["guide"].asInt()) + 1; }
    int64_t themeCoins() const { return _data["back_piggy_theme_coins"].asInt(); }  ///< for the first slot he enters

    // Missions. A day lists the due ones first and the collected ones last; `index` is the place that it came in.
    const Value& missions(int day) const { return _data["mission_list"][day - 1]; }
    int maxDay() const;
    int currentDay() const;
    int dueMissionCount() const;
    bool isMissionGuideDue() const;  ///< the first day has a mission that the guide points at, and none is due
    Value tipMission(bool is_keepalive) const;       ///< the running one to tell of: the latest, else the closest
    static double progressOf(const Value& mission);  ///< from 0 to 1

    // Boxes, each [points, prize, state].
    const Value& boxes() const { return _data["prize_list"]; }
    int dueBoxCount() const;
    int64_t points() const { return _data["current_points"].asInt(); }
    int64_t lastBoxPoints() const { return boxes()[std::ssize(boxes()) - 1][0].asInt(); }

    // Each day.
    bool isDailyPrizeDue() const;
    const Value& dailyPrizeForShow() const;
    int64_t secondsUntilDay(int day) const;  ///< -1 when the record does not say
    bool arePromotionCoinsDue() const { return _data["collect_daily_coin_today"] == 0; }

    int dueCount() const;     ///< of all kinds
    bool isPrizeEnd() const;  ///< everything is collected

private:
    Value _data;
    int _version = 0;
};

}
