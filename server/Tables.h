#pragma once
// What client and server both know: the tables under res/config/.

#include "engine/base/Value.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace ravo::server {

class Tables {
public:
    explicit Tables(const std::string& folder);

    int levelAt(double experience) const;
    double experienceAt(int level) const;                 ///< at which it is reached
    int64_t levelUpCoins(int level) const;                ///< for reaching it
    double spinExperience(int level, int64_t bet) const;  ///< of a paid spin; less than it takes to skip a level

    const Value& themes() const { return _themes; }  ///< by id: {name, level, basebet, ...}
    int64_t baseBet(int theme) const;
    struct Bets {
        int64_t normal = 0;
        std::vector<int64_t> all;  ///< rising
    };
    Bets bets(int theme, int level) const;
    /// By slot and level: how many times the bet a jackpot is worth when it starts anew.
    const Value& jackpots() const { return _jackpots; }

    /// Of the store: {STORE_ITEMS, VIP_POINTS_THRESHOLD, buyType}.
    const Value& store() const { return _store; }
    /// Of the seasonal challenge: ActivityBConfig, and the league's prizes as its field `PrizeConfig`.
    const Value& challenge() const { return _challenge; }

    /// A feature's own table, by its path in res/config/ without ".json". It is read at its first use.
    const Value& table(const std::string& name) const;

    const Value& ads() const { return _ads; }  ///< {claim_secret}

    struct Activity {
        std::string name;
        std::vector<int> ids;     ///< the first is its own
        std::string package;      ///< its plain key, without season or theme; empty when it has none
        std::string packageType;  ///< "system", or a festival skin's
    };
    const std::vector<Activity>& activities() const { return _activities; }
    const Activity* findActivity(std::string_view name) const;  ///< null when unknown
    const Activity* findActivity(int id) const;
    const Value& calendar() const { return _calendar; }  ///< the rotation: by activity name, {days, fields ...}

private:
    std::string _folder;
    mutable std::map<std::string, Value> _featureTables;
    std::vector<double> _levels;  // the experience at which level 2, 3, ... is reached
    std::vector<double> _levelUpCoins;
    double _spinExperienceParam;
    Value _themes, _bets, _jackpots, _ads, _store, _calendar;
    std::vector<Activity> _activities;
    Value _challenge;
};

}
