#pragma once
// Tables of cases: a row a line, its cells apart by tabs, a list in a cell apart by " ; ". The first row names the
// cells.

#include "engine/storage/WholeFile.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace ravo::server {

/// Leaves out empty parts.
inline std::vector<std::string> split(std::string_view text, std::string_view separator) {
    std::vector<std::string> parts;
    for (size_t start = 0; start <= text.size();) {
        const size_t end = std::min(text.find(separator, start), text.size());
        if (end > start) parts.emplace_back(text.substr(start, end - start));
        start = end + separator.size();
    }
    return parts;
}

inline std::vector<std::string> listIn(const std::string& cell) { return split(cell, " ; "); }

/// Each row has as many cells as the first, which is left out.
inline std::vector<std::vector<std::string>> readTable(const std::string& path) {
    std::vector<std::vector<std::string>> rows;
    for (const std::string& line : split(readWhole(path).value_or(""), "\n")) {
        std::vector<std::string>& cells = rows.emplace_back(1);
        for (const char letter : line) {
            if (letter == '\t')
                cells.emplace_back();
            else
                cells.back() += letter;
        }
        EXPECT_LE(cells.size(), rows[0].size()) << line;
        cells.resize(rows[0].size());
    }
    EXPECT_GT(rows.size(), 1) << path;
    if (!rows.empty()) rows.erase(rows.begin());
    return rows;
}

}
