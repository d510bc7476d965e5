#include "server/Tables.h"

#include "engine/base/Log.h"
#include "engine/storage/WholeFile.h"

#include <algorithm>

namespace ravo::server {

namespace {

Value read(const std::string& file) {
    std::string fault = "no such file";
    Value table;
    if (const auto text = readWhole(file)) table = json::parse(*text, &fault);
    if (!table.isMap()) log::error("{}: {}", file, fault);
    return table;
}

}

Tables::Tables(const std::string& folder) {
    const std::string place = folder.empty() ? RAVO_SHARED_TABLES : folder;
    for (const Value& experience : read(place + "/levels.json")["LEVEL_EXP"].items())
        _levels.push_back(experience.asNumber());
    _themes = read(place + "/themes.json")["THEME_LIST"];
}

int Tables::levelAt(double experience) const {
    return 1 + static_cast<int>(std::ranges::upper_bound(_levels, experience) - _levels.begin());
}

}
