#pragma once
// What a slot machine is made of, as its package says: res/theme_loading/theme<id>/machine.json (docs/slots.md).

#include "engine/base/Geometry.h"

#include <map>
#include <string>
#include <vector>

namespace ravo {

struct MachineData {
    int columns = 5, rows = 3;
    Size cell;
    int symbols = 1;                      ///< their pictures are textures/symbols/1.svg and so on
    std::vector<std::vector<int>> lines;  ///< in which row each crosses the columns
    /// So many of a symbol, anywhere, begin a feature: "free", "bonus" or one of the slot's own.
    struct Feature {
        int symbol = 0, count = 0;
    };
    std::map<std::string, Feature, std::less<>> features;
    std::vector<std::string> sheets;  ///< that the slot loads beside "symbols" and "board"
    bool isRead = false;              ///< false: the file is missing or spoilt, and all this is defaults

    /// Of the package in `folder`, "theme_loading/theme101/". Faults are told in the log and read as the defaults.
    static MachineData load(const std::string& folder);
};

}
