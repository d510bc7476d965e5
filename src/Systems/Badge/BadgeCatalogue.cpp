/*
 * Reads the badge files into themes of six tasks each, then serves names, descriptions and icon
 * sheets from them. Reading goes from file to theme to task to line, with a DataPlace that follows
 * along so that a fault can tell where it is. The constructor fills the map; after that find looks
 * tasks up, a BadgeTask turns a target into text, and the preload methods load sheets and set the
 * two icon prefixes. Those prefixes are shared by all slots, so they belong to the slot that was
 * loaded last.
 */
#include "src/Systems/Badge/BadgeCatalogue.h"

#include "engine/App.h"
#include "engine/scene/Node.h"
#include "engine/scene/Sprite.h"
#include "engine/storage/Files.h"
#include "src/Common/DataFile.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Model/Themes.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUI/Controllers.h"
#include "src/UI/CreatorUI/CreatorLayout.h"
#include "src/UI/CreatorUI/CreatorWidget.h"
#include "src/UI/CreatorUI/KitPieces.h"
#include "src/UI/CreatorUI/KitText.h"
#include "src/UI/CreatorUI/LayoutRecords.h"
#include "src/UI/CreatorUI/NodeTypes.h"
#include "src/UI/Language/LanguageEntry.h"
#include "src/UI/Language/LanguageRow.h"

#include <algorithm>

namespace ravo {

namespace {

using Form = BadgeLine::Form;
// Maps the "number" text of a line to its form; empty text means that the line shows no target.
constexpr std::pair<std::string_view, Form> kBadgeForms[] = {
    {"", Form::Fixed}, {"T", Form::Plain}, {"C", Form::Commas}, {"A", Form::Short},
    {"K4", Form::K4},  {"K5", Form::K5},   {"K5d", Form::K5d},  {"K8", Form::K8},
};

std::string writeTarget(double target, Form form) {
    switch (form) {
        case Form::Fixed:
            return {};
        case Form::Plain:
            return std::to_string(Value(target).asInt());
        case Form::Commas:
            return FONTS::format(target, true);
        case Form::Short:
            return FONTS::format(target);
        case Form::K4:
            return FONTS::formatByCount4(target, 4, true);
        case Form::K5:
            return FONTS::formatByCount4(target, 5, true);
        case Form::K5d:
            return FONTS::formatByCount4(target, 5, true, true);
        case Form::K8:
            return FONTS::formatByCount4(target, 8, true);
    }
    return {};
}

void allowOnly(const Value& record, std::initializer_list<std::string_view> keys, DataPlace& place) {
    Fields fields(record, place);
    fields.ignore(keys);
    fields.done();
}

BadgeLine readBadgeLine(const Value& row, DataPlace& place) {
    allowOnly(row, {"text", "number", "after", "upper", "hide_zero"}, place);
    BadgeLine line{.text = row["text"].asText(),
                   .after = row["after"].asText(),
                   .upper = row["upper"].asBool(),
                   .hidesZero = row["hide_zero"].asBool()};
    const auto form = std::ranges::find(kBadgeForms, row["number"].text(), &std::pair<std::string_view, Form>::first);
    if (form == std::end(kBadgeForms))
        place.fault("\"{}\" is no number form", row["number"].text());
    else
        line.number = form->second;
    return line;
}

std::vector<BadgeLine> readBadgeLines(const Value& rows, DataPlace& place) {
    std::vector<BadgeLine> lines;
    for (const Value& row : rows.items()) lines.push_back(readBadgeLine(row, place));
    if (lines.empty() || lines.size() > 2) place.fault("a description has one or two lines");
    // A task's writeTarget takes the form of the first line that has one, so a second would be
    // ambiguous.
    const auto hasNumber = [](const BadgeLine& line) { return line.number != Form::Fixed; };
    if (std::ranges::count_if(lines, hasNumber) > 1) place.fault("only one line may hold the number");
    return lines;
}

std::optional<Vec2> readIconOffset(const Value& point, DataPlace& place) {
    // No point gives no offset, which differs from [0, 0]: getTaskIconPos can then fall back or
    // return none.
    if (point.isNone()) return {};
    if (point.size() != 2 || !point[0].isNumber() || !point[1].isNumber()) place.fault("an offset is [x, y]");
    return Vec2{static_cast<float>(point[0].asNumber()), static_cast<float>(point[1].asNumber())};
}

BadgeTask readBadgeTask(const Value& row, DataPlace& place) {
    allowOnly(row,
              {"name1", "name2", "icon_path", "icon_plist", "icon_scale", "icon_pos", "icon_pos_list", "des",
               "des_for_one", "rule"},
              place);
    BadgeTask task;
    task.name1 = row["name1"].asText();
    // The check keeps an absent name2 apart from an empty one; the two are shown differently.
    if (row.has("name2")) task.name2 = row["name2"].asText();
    task.icon_path = row["icon_path"].asText();
    task.icon_plist = row["icon_plist"].asText();
    task.icon_scale = static_cast<float>(row["icon_scale"].asNumber());
    task.icon_pos = readIconOffset(row["icon_pos"], place);
    task.icon_pos_list = readIconOffset(row["icon_pos_list"], place);
    task.des = readBadgeLines(row["des"], place);
    if (row.has("des_for_one")) task.desForOne = readBadgeLines(row["des_for_one"], place);
    if (task.name1.empty()) place.fault("name1 is missing");
    if (!task.icon_path.starts_with('#')) place.fault("icon_path begins with #");
    if (task.icon_scale <= 0) place.fault("icon_scale is missing");
    return task;
}

/// Loads a sheet of a slot, and sets the prefix of its frames.
void loadSlotSheet(int theme, const std::string& sheet, std::string& prefix) {
    // A theme with a name in its themeRow takes its sheets from the loading package, any other
    // from the theme package; path and package must be chosen alike.
    const bool isOurs = !themeRow(theme).name.empty();
    const Package package{isOurs ? DOWNLOAD_TYPE::THEMELOADING : DOWNLOAD_TYPE::THEME, std::to_string(theme)};
    // An empty sheet also leaves the old prefix in place; resetPaths clears it.
    if (sheet.empty() || downloads().needDownload(package)) return;
    const std::string path =
        (isOurs ? "theme_loading/theme" : "theme_resource/theme") + std::to_string(theme) + "/" + sheet;
    // The prefix is set even when no plist file is found. For an unnamed theme 120 and the sheet
    // "icons" it is "theme_resource/theme120/icons/".
    prefix = path + "/";
    if (app().files().exists(path + ".plist")) app().frames().loadSheet(path + ".plist");
}

}

std::string BadgeLine::build(double target) const {
    // With text "Win ", form Plain and after " coins", a target of 5000 gives "Win 5000 coins".
    // hidesZero drops the number at 0 but keeps both texts.
    std::string line = text + (hidesZero && target == 0 ? "" : writeTarget(target, number)) + after;
    if (upper)
        for (char& letter : line)
            if (letter >= 'a' && letter <= 'z') letter += 'A' - 'a';
    return line;
}

// The list has its own offset where one is given, else it uses the common one.
std::optional<Vec2> BadgeTask::getTaskIconPos(bool from_list) const {
    return from_list && icon_pos_list ? icon_pos_list : icon_pos;
}

std::vector<std::string> BadgeTask::describe(double target) const {
    std::vector<std::string> lines;
    for (const BadgeLine& line : target == 1 && !desForOne.empty() ? desForOne : des)
        lines.push_back(line.build(target));
    return lines;
}

std::string BadgeTask::writeTarget(double target) const {
    const auto line = std::ranges::find_if(des, [](const BadgeLine& each) { return each.number != Form::Fixed; });
    // The ravo:: is needed, as the member of the same name hides the free function.
    return line == des.end() ? std::string() : ravo::writeTarget(target, line->number);
}

BadgeThemes readBadgeThemes(const std::string& path) {
    BadgeThemes themes;
    if (!app().files().exists(path + ".json")) return themes;
    DataPlace place(path);
    const Value file = readData(place);
    for (const auto& [id, row] : file.fields()) {
        const DataPlace::Step inTheme(place, id);
        allowOnly(row, {"symbol_plist", "tasks"}, place);
        BadgeTheme& theme = themes[static_cast<int>(Value(id).asInt())];
        theme.symbol_plist = row["symbol_plist"].asText();
        if (row["tasks"].size() != theme.tasks.size()) place.fault("a slot has six tasks");
        for (size_t i = 0; i < theme.tasks.size(); ++i) {
            // Faults count tasks from 1, as the task numbers do, while the array counts from 0.
            const std::string number = std::to_string(i + 1);
            const DataPlace::Step inTask(place, number);
            theme.tasks[i] = readBadgeTask(row["tasks"][i], place);
        }
    }
    return themes;
}

BadgeThemes readBadgeGroups() {
    BadgeThemes themes;
    for (int group = 0; group < BadgeConfig::numOfConfig; ++group)
        themes.merge(readBadgeThemes(std::string(kBadgeFolder) + "/groups_" + std::to_string(100 + 10 * group)));
    return themes;
}

BadgeCatalogue::BadgeCatalogue() : _themes(readBadgeThemes(std::string(kBadgeFolder) + "/slots")) {
    // The slots were read first, in the initializer, so on a shared id they win over the groups.
    _themes.merge(readBadgeGroups());  // keeps the entries that are there
}

const BadgeTask* BadgeCatalogue::find(int theme, int task) const {
    const auto found = _themes.find(theme);
    if (found == _themes.end() || BadgeConfig::getTaskType(task) == 0) return nullptr;
    // getTaskType has limited task to 1 to 6, so the index runs from 0 to 5. The pointer goes into
    // _themes and must not outlive the catalogue.
    return &found->second.tasks[task - 1];
}

void BadgeCatalogue::preloadTaskPlist(int theme, int task) {
    if (const BadgeTask* entry = find(theme, task)) loadSlotSheet(theme, entry->icon_plist, _otherIconPath);
}

void BadgeCatalogue::preloadTaskSymbolPlist(int theme) {
    if (const auto found = _themes.find(theme); found != _themes.end())
        loadSlotSheet(theme, found->second.symbol_plist, _symbolPath);
}

void BadgeCatalogue::resetPaths() {
    _otherIconPath.clear();
    _symbolPath.clear();
}

}
