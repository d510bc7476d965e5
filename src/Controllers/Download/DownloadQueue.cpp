/*
 * Gives each package a priority and an order within it, and hands out fetches in turns. request
 * enters a task in _tasks, takeNext marks the next waiting ones as loading and returns a Turn for
 * each, and the caller reports how that Turn ended through succeeded or needRetryErrorRes. Each
 * entry and each retry draws a fresh number from _turns. The number settles ties in the sorting
 * and also tells a live Turn from an outdated one, which can no longer change its task. Nothing
 * here starts a transfer or a timer: the delay in a Turn is for the caller to keep.
 */
#include "src/Controllers/Download/DownloadQueue.h"

#include <algorithm>

namespace ravo {

namespace {

using namespace DOWNLOAD_TYPE;
using enum DOWNLOAD_PRIORITY;

// Compared with the number of failures, so a package gets two tries in all: the first failure
// counts 1 and leads to a retry, the second counts 2 and is final.
constexpr int DOWNLOAD_ERROR_RETRY_LIMIT = 2;
// In seconds, multiplied by the position in the batch that takeNext hands out.
constexpr double kBetweenStarts = 0.1;

constexpr int DOWNLOAD_TYPE_PRIORITY[] = {THEME, THEMERESOURCEFEATURE, DEDAVE, THEMESKIN};

struct Keys {
    int type;
    std::string_view key;
};
constexpr Keys DOWNLOAD_KEY_PRIORITY[] = {{SYSTEM, "wheel"},
                                          {SYSTEM, "welcome_home"},
                                          {SYSTEM, "welcome_home_v2"},
                                          {SYSTEM, "welcome_back_new_functions"},
                                          {SYSTEM, "userguide_gm"},
                                          {SYSTEM, "userguide"},
                                          {SYSTEM, "language_chinese"},
                                          {SYSTEM, "language_japanese"},
                                          {SYSTEM, "language_german"},
                                          {SYSTEM, "commonfonts_chinese"},
                                          {SYSTEM, "commonfonts_japanese"},
                                          {SYSTEM, "promotion_display"},
                                          {SYSTEM, "coin_bonanza"},
                                          {SYSTEM, "newuser_fund"},
                                          {SYSTEM, "novice_fund"},
                                          {LOBBY, "userguide_quest"},
                                          {GAME, "vedivere"}};

// The order of ordinary packages: the first slot, what every screen needs, then type by type.
constexpr std::string_view kFirstSlot = "122";
constexpr std::string_view kEveryScreen[] = {"lobby",
                                             "loading",
                                             "header_footer_v2",
                                             "header_footer_v2_11",
                                             "rewards",
                                             "theme_loading_image",
                                             "commonpics",
                                             "commonImages",
                                             "commonfonts",
                                             "store_v2",
                                             "deeplink",
                                             "userguide",
                                             "options",
                                             "updateTips",
                                             "leveltips_v2",
                                             "levelup",
                                             "connectlost",
                                             "exit",
                                             "facebooktips",
                                             "tip",
                                             "tips_oopconnectionfacebook",
                                             "moneybank",
                                             "commonEffect",
                                             "video_pop",
                                             "base_rank",
                                             "zorlex_vault",
                                             "daily_prize",
                                             "activity_theme"};
constexpr int kTypeOrder[] = {THEME_BASIC,
                              THEME_ICON_BIG_IMAGE,
                              THEMELOADING,
                              THEMEPUBLIC,
                              THEMELOADINGBIG,
                              THEMELOADING2,
                              THEME_ICON_SPINE,
                              BACTIVITY,
                              HEADERFOOTERSTYLE,
                              WELCOMEBACK,
                              GAME,
                              SYSTEMMIX,
                              NEWTHEME,
                              GAMEMASTERDEAL,
                              MEGA77,
                              GAMEMASTER,
                              THEMEPRESALE,
                              DYNAMIC,
                              SYSTEM,
                              SINGLE,
                              CRELATIVE,
                              SYSTEMAD,
                              MISSIONS,
                              LOADINGVIEWACTIVITY,
                              ASTAMP,
                              ABYD,
                              AATW,
                              LOBBY,
                              MANSION,
                              MEGA77_EXTEND,
                              MISSIONSTORE,
                              HTTPRES,  // has none: its place is free
                              THEME_ICON_BIG_SPINE,
                              THEME_LOADING2_NEW,
                              LOADINGVIEW};

bool isUrgent(int type, std::string_view key) {
    return std::ranges::any_of(DOWNLOAD_KEY_PRIORITY,
                               [&](const Keys& each) { return each.type == type && each.key == key; });
}

// A smaller number goes first. The position in kTypeOrder is added to 3, so THEME_BASIC gets 3 and
// GAME, at index 10, gets 13. A type that isn't listed finds the end of the table and gets 38,
// behind all listed ones. Inserting or removing a row shifts every type after it.
int orderOf(const Package& package) {
    if (package.type == THEMELOADING && package.key == kFirstSlot) return 1;
    if (package.type == SYSTEM && std::ranges::find(kEveryScreen, package.key) != std::end(kEveryScreen)) return 2;
    return 3 + static_cast<int>(std::ranges::find(kTypeOrder, package.type) - std::begin(kTypeOrder));
}

// Counts what already loads in that priority as well as what is about to start. SIZE_MAX means
// that HIGH is never held back, while languages and preloads go one by one.
size_t getPriorityDownloaderLimit(DOWNLOAD_PRIORITY priority) {
    if (priority == HIGH) return SIZE_MAX;
    return priority == NORMAL || priority == ERROR ? 5 : 1;
}
}

PRIORITY_DATA initDownloadPriority(const Package& package, const RES_CONFIG& config) {
    // Tested before the language, so a translated package of one of these types is HIGH as well.
    // The order is 1 for all of HIGH, which leaves the sorting there to the turn number.
    if (std::ranges::find(DOWNLOAD_TYPE_PRIORITY, package.type) != std::end(DOWNLOAD_TYPE_PRIORITY) ||
        isUrgent(package.type, package.key))
        return {HIGH, 1};
    // Only packages without a language get an order of their own; translations all share order 1.
    if (config.language.empty()) return {NORMAL, orderOf(package)};
    // As urgent as the package that it is the translation of, or not at all.
    return {isUrgent(package.type, getEnglishKey(package.key, config.language)) ? HIGH : DOWNLOAD_PRIORITY::LANGUAGE,
            1};
}

bool DownloadQueue::request(const Package& package, PRIORITY_DATA place, bool triesOnce) {
    const auto known = _tasks.find(package);
    if (known != _tasks.end()) {
        DownloadTask& task = known->second;
        // One asker who wants the usual retries is enough to switch them on, even if the package
        // itself isn't queued again. It can't be switched off this way.
        task.triesOnce = task.triesOnce && triesOnce;
        // A loading preload stays where it is, since its transfer already runs. For a waiting one
        // the place must also differ: asking twice for the same preload would otherwise give it a
        // new turn and send it to the back.
        const bool mayMove = task.state == DOWNLOAD_RES_STATE::WAITING && task.place.priority == PRELOAD;
        if (task.state != DOWNLOAD_RES_STATE::FAILED && !(mayMove && task.place != place)) return false;
    }
    // Replaces the whole task, so the failure count starts at 0 and the state is WAITING again. A
    // Turn handed out for the former entry stops matching.
    _tasks[package] = {.place = place, .turn = ++_turns, .triesOnce = triesOnce};
    return true;
}

std::vector<DownloadQueue::Turn> DownloadQueue::takeNext() {
    const auto priority = served();
    if (!priority) return {};
    size_t loading = 0;
    std::vector<std::pair<const Package*, DownloadTask*>> waiting;
    // One pass both collects the candidates and counts the occupied places. The pointers into
    // _tasks stay valid because nothing is inserted or erased before the end of the method.
    for (auto& [package, task] : _tasks) {
        if (!task.isActive() || task.place.priority != *priority) continue;
        if (task.state == DOWNLOAD_RES_STATE::WAITING)
            waiting.emplace_back(&package, &task);
        else
            ++loading;
    }
    // By order first, then by turn, so equals are served in the order in which they were queued.
    std::ranges::sort(waiting, {},
                      [](const auto& each) { return std::pair(each.second->place.order, each.second->turn); });

    const size_t most = getPriorityDownloaderLimit(*priority);
    std::vector<Turn> turns;
    for (const auto& [package, task] : waiting) {
        // With NORMAL's limit of 5 and three already loading, two turns are handed out and the
        // rest stays WAITING for the next call.
        if (loading + turns.size() >= most) break;
        task->state = DOWNLOAD_RES_STATE::LOADING;
        // size() is read before the push, so the first of a batch gets 0.1 s, the second 0.2 s and
        // a fifth 0.5 s. HIGH doesn't wait. The task counts as LOADING during its delay too, so a
        // second call can't hand it out again.
        turns.push_back({.package = *package,
                         .number = task->turn,
                         .delay = *priority == HIGH ? 0 : kBetweenStarts * static_cast<double>(turns.size() + 1),
                         .triesOnce = task->triesOnce});
    }
    return turns;
}

DownloadQueue::DownloadTask* DownloadQueue::current(const Turn& turn) {
    const auto task = _tasks.find(turn.package);
    // Null when the package was dropped, cleared or queued anew. clear() empties the tasks but
    // leaves _turns running, so a number from before it never fits a later task.
    return task != _tasks.end() && task->second.turn == turn.number ? &task->second : nullptr;
}

// The cast only lets both share one lookup; nothing is changed through it.
bool DownloadQueue::isCurrent(const Turn& turn) const { return const_cast<DownloadQueue*>(this)->current(turn); }

void DownloadQueue::succeeded(const Turn& turn) {
    if (DownloadTask* task = current(turn)) task->state = DOWNLOAD_RES_STATE::SUCCESS;
}

bool DownloadQueue::needRetryErrorRes(const Turn& turn) {
    DownloadTask* task = current(turn);
    if (!task) return false;
    // With triesOnce the count isn't even raised. FAILED tasks stay in the map, and request
    // accepts them again.
    if (task->triesOnce || ++task->try_count >= DOWNLOAD_ERROR_RETRY_LIMIT) {
        task->state = DOWNLOAD_RES_STATE::FAILED;
        return false;
    }
    // Frees the place in its own priority for packages that haven't failed. Languages and preloads
    // keep their priority, and there the new turn number alone puts them behind others of the same
    // order.
    if (task->place.priority == HIGH || task->place.priority == NORMAL) task->place = {ERROR, 1};
    task->state = DOWNLOAD_RES_STATE::WAITING;
    // The Turn that has just failed becomes outdated here, so reporting it a second time has no
    // effect.
    task->turn = ++_turns;
    return true;
}

void DownloadQueue::resetResDownloadState(const Package& package) {
    const auto task = _tasks.find(package);
    // What waits or loads is left alone: forgetting a loading package would let a second transfer
    // of it start beside the first.
    if (task != _tasks.end() && !task->second.isActive()) _tasks.erase(task);
}

template <class Test>
void DownloadQueue::dropWaiting(Test test) {
    // Loading tasks keep their places, including those whose start is still delayed. A dropped
    // package leaves no trace, so it can be requested again like a new one.
    std::erase_if(_tasks, [&](const auto& each) {
        return each.second.state == DOWNLOAD_RES_STATE::WAITING && test(each.first, each.second);
    });
}

void DownloadQueue::dropAll() {
    dropWaiting([](const Package&, const DownloadTask&) { return true; });
}

void DownloadQueue::drop(DOWNLOAD_PRIORITY priority) {
    dropWaiting([&](const Package&, const DownloadTask& task) { return task.place.priority == priority; });
}

void DownloadQueue::dropLanguage(std::string_view language) {
    // Keys without a language yield an empty text, so an empty argument would match all of those;
    // the caller has to rule that out.
    dropWaiting([&](const Package& package, const DownloadTask&) { return getKeyLanguage(package.key) == language; });
}

std::optional<DOWNLOAD_PRIORITY> DownloadQueue::served() const {
    std::optional<DOWNLOAD_PRIORITY> first;
    // Loading tasks count too: a single one of a smaller value keeps the larger ones waiting until
    // it ends.
    for (const auto& [package, task] : _tasks)
        if (task.isActive() && (!first || task.place.priority < *first)) first = task.place.priority;
    return first;
}

bool DownloadQueue::checkAllDownloadFinish() const {
    // A waiting preload also counts as unfinished, whereas failed and fetched packages don't. An
    // empty queue is finished.
    return std::ranges::none_of(_tasks, [](const auto& each) {
        return each.second.isActive() && each.second.place.priority != DOWNLOAD_PRIORITY::LANGUAGE;
    });
}

bool DownloadQueue::isActive(const Package& package) const {
    const auto task = _tasks.find(package);
    return task != _tasks.end() && task->second.isActive();
}

}
