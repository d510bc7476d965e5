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

    bool isWHV1() const { return _version == 1; }
    bool isWHV2() const { return _version == 2; }
    int64_t getWHEndTime() const { return _data["end_ts"].asInt(); }
    int64_t getWHLeftTime() const;
    bool isWHAvailable() const { return getWHLeftTime() > 0; }
    int getWHGuideIndex() const { return static_cast<int>(_data["guide"].asInt()) + 1; }
    int64_t getWHThemePirzeCoins() const { return _data["back_piggy_theme_coins"].asInt(); }  ///< for his first slot
    int64_t getWHWithoutLoginDay() const { return _data["without_login_day"].asInt(); }

    // Missions. A day lists the due ones first and the collected ones last; `index` is the place that it came in.
    const Value& getWHShowMission(int day) const { return _data["mission_list"][day - 1]; }
    int getWHMaxDay() const;
    int getWHCurrentDay() const;
    int getWHMissionCollectCount() const;
    bool getWHMissionIsGuide() const;        ///< the first day has a mission that the guide points at, and none is due
    double getWHMissionMaxProgress() const;  ///< 1 when one is due, -1 when none runs
    Value getWHThemeTipShowData(bool is_keepalive) const;  ///< the running one to tell of: the latest, else the closest
    const Value& getWHTaskFirPrizeList() const;            ///< the current day's first mission
    int getWHNewThemeId() const;                           ///< the slot that the quest names; 0 without one
    static double progressOf(const Value& mission);        ///< from 0 to 1

    // Boxes, each [points, prize, state].
    const Value& getWHBoxPrizeList() const { return _data["prize_list"]; }
    int getWHBoxCanCollectCount() const;
    int64_t getWHCurrentPoint() const { return _data["current_points"].asInt(); }
    int64_t getWHMaxPoints() const { return _data["all_points"].asInt(); }
    int64_t getWHProgressMaxPoints() const;  ///< the last box's

    // Each day.
    bool isWHDailyPrizeCanShow() const;
    const Value& getWHDailyPrizeForShow() const;
    int64_t getWHDailyPrizeCurrentDay() const { return _data["daily_prize_count"].asInt(); }
    int64_t getWHDailyPrizeLeftTimeByDay(int day) const;  ///< until it opens; -1 when the record does not say
    bool isWHPromotionCoinsCollect() const { return _data["collect_daily_coin_today"] == 0; }  ///< they are due

    bool getWHShowRed() const;  ///< something can be collected
    bool isWHPrizeEnd() const;  ///< everything is

private:
    Value _data;
    int _version = 0;
};

}
