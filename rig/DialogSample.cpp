/*
 * Turns the JSON files of one fixed folder into dialog samples and plays the steps that lead up to
 * a dialog. A name from the listing can be loaded as it is. A broken file throws, whereas a
 * failing step comes back as text.
 */
#include "rig/DialogSample.h"

#include "engine/storage/WholeFile.h"
#include "rig/Journey.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

namespace ravo {

namespace {

std::vector<std::string> stepLines(const Value& list) {
    std::vector<std::string> lines;
    for (const Value& line : list.items()) lines.push_back(line.asText());
    return lines;
}

}

std::vector<std::string> DialogSample::names() {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(RAVO_DIALOG_SAMPLES))
        if (file.path().extension() == ".json") names.push_back(file.path().stem());
    // The file system lists files in no particular order.
    std::ranges::sort(names);
    return names;
}

DialogSample DialogSample::load(const std::string& name) {
    const std::string file = RAVO_DIALOG_SAMPLES "/" + name + ".json";
    const auto text = readWhole(file);
    if (!text) throw std::runtime_error(file + ": no such file");
    std::string error;
    const Value sample = json::parse(*text, &error);
    if (!sample.isMap()) throw std::runtime_error(file + ": not a record. " + error);
    // An unknown field is refused, so that a misspelt one is not taken for a field left out.
    for (const auto& [field, value] : sample.fields())
        if (field != "before" && field != "data" && field != "close")
            throw std::runtime_error(fmt::format("{}: \"{}\" is none of before, data, close", file, field));
    // The key ends at the first dot: "shop.sale" gives "shop". Without a dot, find returns npos
    // and substr keeps the whole name.
    return {name.substr(0, name.find('.')), stepLines(sample["before"]), sample["data"], stepLines(sample["close"])};
}

std::string DialogSample::prepare(Journey& journey) const {
    const std::string fault = journey.steps(before);
    return fault.empty() ? journey.steps({"login"}) : fault;
}

}
