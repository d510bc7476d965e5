/*
 * Keeps the makers of view classes in a table by package and name, which add fills and make looks
 * up, and checks whether a layout's file exists.
 */
#include "src/Common/Views.h"

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace ravo {

// Keys and entries hold only views of the names, whose texts must outlive the table. Of two equal
// names the first stays, and the second is reported.
void Views::add(std::span<const ViewClass> list) {
    for (const ViewClass& each : list)
        if (!_classes.try_emplace({each.package, each.name}, each).second)
            reportFault("views", fmt::format("{}/{} is listed twice", each.package, each.name));
}

const ViewClass* Views::find(std::string_view package, std::string_view name) const {
    const auto found = _classes.find({package, name});
    return found == _classes.end() ? nullptr : &found->second;
}

Own<Node> Views::make(std::string_view package, std::string_view name, const Value& data) const {
    if (const ViewClass* known = find(package, name)) return known->make(data);
    log::warning("no view {} in package {}", name, package);
    return nullptr;
}

bool isCreatorFileExist(std::string_view creator_path) {
    return app().files().exists(std::string(creator_path) + ".json");
}

}
