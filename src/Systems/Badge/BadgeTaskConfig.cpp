/*
 * Derives the older table from the grouped catalogue: it drops the later slots, clears the symbol
 * sheets and then overwrites single tasks.
 */
#include "src/Systems/Badge/BadgeTaskConfig.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int kLastOlderTheme = 262;
// Ids that lie below the limit above but are dropped all the same.
constexpr int kLaterThemes[] = {206, 247, 250, 252, 253, 255, 257, 258, 259, 261};

struct OlderSheet {
    int theme, task;
    const char* icon_plist;
};
constexpr OlderSheet kOlderSheets[] = {
    {122, 5, ""},
    {150, 3, ""},
    {172, 2, ""},
    {172, 4, ""},
    {175, 6, ""},
    {202, 2, "image/plist/badge"},
    {202, 3, "image/plist/badge"},
    {202, 4, "image/plist/badge"},
    {202, 6, "image/plist/badge"},
    {212, 2, ""},
    {245, 1, ""},
    {245, 2, ""},
    {245, 3, "images/plist/badge"},
    {245, 4, "images/plist/badge"},
    {245, 5, "images/plist/badge"},
    {245, 6, ""},
};

}

BadgeThemes makeBadgeTaskConfig() {
    BadgeThemes themes = readBadgeGroups();
    std::erase_if(themes, [](const auto& entry) {
        return entry.first > kLastOlderTheme || std::ranges::count(kLaterThemes, entry.first) > 0;
    });
    for (auto& [id, theme] : themes) theme.symbol_plist.clear();

    // Task numbers count from 1, so task 4 is tasks[3]. Both lookups throw when the entry is
    // absent, so the patches may only name slots that survive the erase above.
    const auto task = [&themes](int theme, int number) -> BadgeTask& { return themes.at(theme).tasks.at(number - 1); };
    for (const OlderSheet& row : kOlderSheets) task(row.theme, row.task).icon_plist = row.icon_plist;
    task(123, 4).icon_path = "#theme123_s_j2";
    task(239, 6).des.front().number = BadgeLine::Form::Plain;
    return themes;
}

}
