/*
 * Loads the shared JSON tables from one folder and answers questions about levels, bets and
 * activities. The constructor reads the common tables, carries the level thresholds on by formula,
 * and checks the calendar against the activities, which must therefore be loaded first. Feature
 * tables wait until table() is asked for them. A file that can't be read is logged, and loading
 * goes on.
 */
#include "server/Tables.h"

#include "engine/base/Log.h"
#include "engine/storage/WholeFile.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <set>

namespace ravo::server {

namespace {

constexpr double kMostExperience = 9007199254740992;  // above it a double skips whole numbers

// Above the tables the levels go on by formulas: the client's are in src/Model/Levels.cpp.
double experienceBeyond(double l) {
    return std::floor(47938 * l * (l + 1) * (2 * l + 1) / 6 + 100000000 * l * (l + 1) / 2 - 100000000000 * l -
                      56770831229600);
}
// The reward rises once every ten levels: 10,010 to 10,019 all give 2,000,000 * 10 +
// 17,320,000,000 = 17,340,000,000.
int64_t coinsBeyond(int level) { return 2'000'000LL * (level / 10 * 10 - 10'000) + 17'320'000'000; }

Value read(const std::string& file) {
    // Reported when the file can't be read; a parse error takes its place.
    std::string fault = "no such file";
    Value table;
    if (const auto text = readWhole(file)) table = json::parse(*text, &fault);
    if (!table.isMap()) log::error("{}: {}", file, fault);
    return table;
}

std::vector<double> numbers(const Value& list) {
    std::vector<double> numbers;
    for (const Value& number : list.items()) numbers.push_back(number.asNumber());
    return numbers;
}

// The set puts the paths in order, which a directory listing doesn't promise; readers rely on it
// when a name occurs twice. With the error code, a missing folder gives no files instead of an
// exception.
std::set<std::string> tablesIn(const std::string& folder) {
    std::error_code fault;
    std::set<std::string> files;
    for (const auto& file : std::filesystem::directory_iterator(folder, fault))
        if (file.path().extension() == ".json") files.insert(file.path().string());
    return files;
}

std::vector<Tables::Activity> readActivities(const std::string& folder) {
    std::vector<Tables::Activity> activities;
    for (const std::string& module : tablesIn(folder))
        for (const auto& [name, row] : read(module).fields()) {
            Tables::Activity activity{.name = std::string(name),
                                      .package = row["resource_key"].asText(name),
                                      .packageType = row["download_type"].asText("system")};
            for (const Value& id : row["ids"].items()) activity.ids.push_back(static_cast<int>(id.asInt()));
            activities.push_back(std::move(activity));
        }
    // Being stable, the sort leaves activities of the same name in the order of their files, and
    // the search by name finds the first.
    std::ranges::stable_sort(activities, {}, &Tables::Activity::name);  // for findActivity
    return activities;
}

}

Tables::Tables(const std::string& folder) {
    const std::string place = folder.empty() ? RAVO_SHARED_TABLES : folder;
    _folder = place;
    const Value levels = read(place + "/levels.json"), bets = read(place + "/bets.json");
    _levels = numbers(levels["LEVEL_EXP"]);
    _levelUpCoins = numbers(levels["LEVEL_UP_COINS"]);
    // Index 0 belongs to level 2, so the next level is the size plus 2: three rows cover levels 2
    // to 4, and the formula goes on at 5. The check for an empty table must come first, as back()
    // needs an element.
    while (!_levels.empty() && _levels.back() < kMostExperience)
        _levels.push_back(experienceBeyond(static_cast<double>(_levels.size()) + 2));
    _themes = read(place + "/themes.json")["THEME_LIST"];
    _bets = bets["BETS"];
    _spinExperienceParam = bets["SPIN_EXP_LIMIT_PARAM"].asNumber(1);
    _jackpots = read(place + "/jackpots.json");
    _challenge = read(place + "/challenge/ActivityBConfig.json");
    _challenge.set("PrizeConfig", read(place + "/challenge/PrizeConfig.json"));
    _ads = read(place + "/ads.json");
    _store = read(place + "/store.json");
    _activities = readActivities(place + "/activities");
    for (const std::string& file : tablesIn(place + "/calendar")) {
        for (const auto& [name, row] : read(file).fields()) {
            // The first row for a name stays; a repeated one is logged and dropped.
            if (findActivity(name) && !_calendar.has(name))
                _calendar.set(name, row);
            else
                log::error("{}: \"{}\" is no activity, or stands in the calendar twice", file, name);
        }
    }
}

const Value& Tables::table(const std::string& name) const {
    // A failed read is kept too, so it is neither repeated nor logged again. References handed out
    // earlier stay valid, because a std::map doesn't move its elements when it grows.
    if (!_featureTables.contains(name)) _featureTables[name] = read(_folder + "/" + name + ".json");
    return _featureTables[name];
}

const Tables::Activity* Tables::findActivity(std::string_view name) const {
    const auto found = std::ranges::lower_bound(_activities, name, std::less<>(), &Activity::name);
    // lower_bound stops at the first name that isn't smaller, which may be a different one, hence
    // the comparison.
    return found == _activities.end() || found->name != name ? nullptr : &*found;
}

const Tables::Activity* Tables::findActivity(int id) const {
    const auto hasId = [id](const Activity& activity) { return std::ranges::count(activity.ids, id) > 0; };
    const auto found = std::ranges::find_if(_activities, hasId);
    return found == _activities.end() ? nullptr : &*found;
}

int Tables::levelAt(double experience) const {
    // Counts the thresholds reached, an equal one included: with 100 and 300, experience 99 is
    // level 1, 100 is level 2 and 300 is level 3.
    return 1 + static_cast<int>(std::ranges::upper_bound(_levels, experience) - _levels.begin());
}

double Tables::experienceAt(int level) const {
    if (level <= 1 || _levels.empty()) return 0;
    // Levels past the last row share its threshold.
    return _levels[std::min<size_t>(level - 2, _levels.size() - 1)];
}

int64_t Tables::levelUpCoins(int level) const {
    if (level <= 1) return 0;
    const size_t row = level - 2;
    return row < _levelUpCoins.size() ? static_cast<int64_t>(_levelUpCoins[row]) : coinsBeyond(level);
}

double Tables::spinExperience(int level, int64_t bet) const {
    const double next = experienceAt(level + 1) - experienceAt(level);
    // The cap is a share of the step to the next level. At level 1 the powers cancel out and the
    // parameter alone divides; at level 100 with a parameter of 1 the divisor is about 19.8. Past
    // the last threshold the step is 0, and so is the gain.
    const double most = next / (std::pow(level, 0.7) - std::pow(level, 0.4) + _spinExperienceParam);
    return std::min(static_cast<double>(bet), std::floor(most));
}

int64_t Tables::baseBet(int theme) const { return std::max<int64_t>(_themes[theme]["basebet"].asInt(), 1); }

Tables::Bets Tables::bets(int theme, int level) const {
    Value row;
    // The last row that fits wins, so the rows must rise by level: of 1, 10 and 50, level 20 takes
    // the row for 10.
    for (const Value& next : _bets.items())
        if (next["level"].asInt() <= level) row = next;
    Bets bets{.normal = row["default"].asInt() * baseBet(theme)};
    for (const Value& bet : row["bets"].items()) bets.all.push_back(bet.asInt() * baseBet(theme));
    return bets;
}

}
