// checkres <sources> <built> [<code>...]: reads every data file of the packages with the client's own code. Whatever
// the client would complain about in its log is a fault here: one line each, and the build fails. The language keys
// that are written out in the packages and in the folders of code must have their texts.

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "src/Common/DataFile.h"
#include "src/Hosts/Activity/ActivityRows.h"
#include "src/Hosts/Theme/View/MachineData.h"
#include "src/Systems/Badge/BadgeCatalogue.h"
#include "src/UI/CreatorUI/Controllers.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/CreatorUI/Manifest.h"
#include "src/UI/Language/LanguageController.h"
#include "tools/checkres/StringTables.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <set>

using namespace ravo;
namespace fs = std::filesystem;

namespace {

/// A clip's paths may lead nowhere in a running game. In our own data that is a slip.
void checkClips(const Node& node, DataPlace& place) {
    const DataPlace::Step step(place, node.name());
    if (const auto* animation = node.component<Animation>())
        for (const std::string& path : animation->clipList()) {
            const auto clip = Clip::load(path);
            for (const auto& curve : clip->curves)
                if (!node.find(curve.path)) place.fault("{} moves \"{}\", which is not there", path, curve.path);
        }
    for (const auto& child : node.children()) checkClips(*child, place);
}

void checkButtonList(const Node& built, DataPlace& place) {
    Value there = Value::list();
    for (const auto& [path, button] : layoutButtons(built)) there.push(Value::map({{"path", path}}));
    const Value layout = readData(place);
    if (layout[0].has("buttonList") && layout[0]["buttonList"] != there)
        place.fault("buttonList should be {}", json::write(there));
}

void checkLayout(const std::string& path) {
    const auto built = CreatorUITools::getInstance().createUi(path);
    if (!built) return;
    DataPlace place(path);
    checkButtonList(*built, place);
    for (const auto& node : built->children()) checkClips(*node, place);
    if (hasPortraitLayout(path)) CreatorUITools::getInstance().createUi(path + "_v");
}

/// Applies the table to its layout in every language. Every path must lead to a node of the layout.
void checkOverrides(const std::string& path, const std::string& package) {
    DataPlace place(path);
    const Value table = readData(place);
    for (const auto& [node, rows] : table.fields()) {
        const DataPlace::Step step(place, node);
        Fields languages(rows, place);
        languages.ignore({LANGUAGE::ENGLISH, LANGUAGE::GERMAN, LANGUAGE::CHINESE, LANGUAGE::JAPANESE, "default"});
        languages.done();
    }
    const std::string layout = package + "/ui/" + path.substr(path.rfind('/') + 1);
    if (!app().files().exists(layout + ".json")) return;
    for (const std::string_view language : LANGUAGE::ALL) {
        const auto built = CreatorUITools::getInstance().createUi(layout);
        if (!built) return;
        for (const auto& [node, rows] : table.fields())
            if (!built->find(node)) place.fault("\"{}\" is no node of {}", node, layout);
        LanguageController::getInstance().setLanguageKey(language);
        LanguageController::getInstance().updateLanguageByConfig(*built, {.down_key = package, .node = table});
    }
}

/// No name and no id may stand twice, in whichever modules.
void checkActivities(const std::string& path, const std::string& module) {
    static std::map<std::string, std::string> modulesByName;
    static std::map<int, std::string> namesById;
    const DataPlace place(path);
    for (const ActivityConfigEntry& entry : readActivityRows(module)) {
        if (!modulesByName.emplace(entry.name, module).second)
            place.fault("{} is in {} too", entry.name, modulesByName[entry.name]);
        for (const int id : entry.activity_type)
            if (!namesById.emplace(id, entry.name).second)
                place.fault("{}: the id {} belongs to {}", entry.name, id, namesById[id]);
    }
}

void check(const std::string& file) {
    const std::string path = file.substr(0, file.size() - std::string_view(".json").size());
    const size_t slash = path.rfind('/');
    const std::string folder = path.substr(0, slash), name = path.substr(slash + 1);
    if (folder.ends_with("/ui")) return checkLayout(path);
    if (folder.ends_with("/clips")) return void(Clip::load(path));
    if (folder.ends_with("/src/LanguageConfig"))
        return checkOverrides(path, folder.substr(0, folder.size() - std::string_view("/src/LanguageConfig").size()));
    if (folder == kActivityRowsFolder) return checkActivities(path, name);
    if (folder == kBadgeFolder) return void(readBadgeThemes(path));
    if (name == "All_Res_Config") return void(Manifest::load(folder));
    if (name == "machine") return void(MachineData::load(folder + "/"));
    DataPlace place(path);
    readData(place);
}

}

int main(int argc, char** argv) {
    if (argc < 3) return std::fputs("checkres <sources> <built> [<code>...]\n", stderr), 2;
    const fs::path sources = argv[1];
    log::setLevel(log::Level::Off);
    App app({.resources = {argv[1], argv[2]}, .draws = false});

    std::set<std::string> files, faults;
    for (const auto& entry : fs::recursive_directory_iterator(sources))
        if (entry.path().extension() == ".json") files.insert(entry.path().lexically_relative(sources).string());
    for (const std::string& file : files) {
        log::Capture log;
        check(file);
        for (std::string line : log.lines()) {
            // The loader names the file; what lies below it does not know.
            if (!files.contains(line.substr(0, line.find(": ")) + ".json")) line = file + ": " + line;
            if (faults.insert(line).second) std::fprintf(stderr, "%s\n", line.c_str());
        }
    }

    StringTables tables(files);
    tables.checkKeysUsedIn(sources);
    for (int i = 3; i < argc; ++i) tables.checkKeysUsedIn(argv[i]);
    if (argc > 3) tables.checkRewardKinds();
    for (const std::string& line : tables.faults())
        if (faults.insert(line).second) std::fprintf(stderr, "%s\n", line.c_str());
    return faults.empty() ? 0 : 1;
}
