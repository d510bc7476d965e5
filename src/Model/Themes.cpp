#include "src/Model/Themes.h"

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/storage/Files.h"
#include "src/Common/Rooms.h"

namespace ravo {

static constexpr const char* kThemesFile = "config/themes.json";

Themes::Themes() {
    const Value table = json::parse(app().files().read(kThemesFile).value_or(""))["THEME_LIST"];
    for (const auto& [id, row] : table.fields())
        THEME_LIST[static_cast<int>(Value(id).asInt())] = {
            .name = row["name"].asText(),
            .resourceId = static_cast<int>(row["resourceId"].asInt()),
            .useThemeID = static_cast<int>(row["useThemeID"].asInt()),
            .level = static_cast<int>(row["level"].asInt(1)),
            .basebet = row["basebet"].asNumber(),
            .highLimit = row["highLimit"].asInt() != 0,
            .newApp = row["newApp"].asInt() != 0,
            .questScale = static_cast<float>(row["questScale"].asNumber()),
            .card = row["card"].asText(),
        };
    if (THEME_LIST.empty()) log::error("{}: no slots", kThemesFile);
}

const ThemeRow& themeRow(int themeId) {
    static const ThemeRow none;
    const auto& list = Themes::getInstance().THEME_LIST;
    if (const auto found = list.find(themeId); found != list.end()) return found->second;
    const auto room = list.find(getNormalThemeId(themeId));
    return room == list.end() ? none : room->second;
}

}
