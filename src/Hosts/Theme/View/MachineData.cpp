/*
 * Reads a slot's board from its package's data file and puts a usable value in place of each one
 * that does not fit, telling the fault. Columns, rows and symbols are read first, because the
 * lines and features after them are checked against these numbers.
 */
#include "src/Hosts/Theme/View/MachineData.h"

#include "src/Common/DataFile.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int kMostColumns = 8, kMostRows = 8, kMostSymbols = 64;

// The range is tested before the cast, so a huge number or NaN falls back instead of overflowing
// an int. Fractions are cut: 4.7 becomes 4.
int within(Fields& fields, std::string_view key, int fallback, int most) {
    const float given = fields.number(key, static_cast<float>(fallback));
    if (given >= 1 && given <= static_cast<float>(most)) return static_cast<int>(given);
    fields.place().fault("{} should be from 1 to {}", key, most);
    return fallback;
}

/// "12321": the row in each column.
std::vector<int> readLine(const Value& text, const MachineData& machine, const DataPlace& place) {
    std::vector<int> line;
    // A character that is no digit gives a number outside of 1 to rows and fails the check below.
    // On a board of 5 by 3, "12321" becomes {1, 2, 3, 2, 1}, while "12421" is refused for its 4.
    for (const char row : text.text()) line.push_back(row - '0');
    const bool fits = static_cast<int>(line.size()) == machine.columns &&
                      std::ranges::all_of(line, [&](int row) { return row >= 1 && row <= machine.rows; });
    if (fits) return line;
    place.fault("\"{}\" is no line of this board", text.text());
    // A straight line along the top row keeps one entry for each column, and the lines after it
    // keep their index.
    return std::vector<int>(static_cast<size_t>(machine.columns), 1);
}

}

MachineData MachineData::load(const std::string& folder) {
    DataPlace place(folder + "machine");
    const Value record = readData(place);
    MachineData machine;
    Fields fields(record, place);
    machine.columns = within(fields, "columns", machine.columns, kMostColumns);
    machine.rows = within(fields, "rows", machine.rows, kMostRows);
    machine.symbols = within(fields, "symbols", machine.symbols, kMostSymbols);
    machine.cell = fields.size("cell");
    // The cell's size decides whether the record counts as read, since it is the one value here
    // without a default of its own.
    machine.isRead = machine.cell.width > 0 && machine.cell.height > 0;
    if (!machine.isRead) {
        place.fault("cell has no size");
        machine.cell = {150, 150};
    }
    for (const Value& line : fields.list("lines").items()) machine.lines.push_back(readLine(line, machine, place));
    for (const auto& [name, feature] : fields.record("features").fields()) {
        const DataPlace::Step step(place, name);
        Fields of(feature, place);
        machine.features[std::string(name)] = {within(of, "symbol", 1, machine.symbols),
                                               within(of, "count", 3, kMostSymbols)};
        of.done();
    }
    for (const Value& sheet : fields.list("sheets").items()) machine.sheets.emplace_back(sheet.text());
    fields.done();
    return machine;
}

}
