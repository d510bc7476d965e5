/*
 * Reads the resource list of one package into lists sorted by kind. Kinds made of several files
 * are read as records, the others as bare paths, and both pass the same test of folder and order.
 * Entries that fail the folder test are dropped with a fault while the rest of the list is still
 * read.
 */
#include "src/UI/CreatorUI/Manifest.h"

#include "engine/storage/Files.h"
#include "src/Common/DataFile.h"

namespace ravo {

namespace {

class Reader {
public:
    // The slash at the end keeps package "shop" from accepting the paths of "shop2".
    explicit Reader(std::string_view package)
        : _folder(std::string(package) + "/"), _place(_folder + "All_Res_Config") {}

    Manifest read() {
        Manifest manifest;
        const Value content = readData(_place);
        // Without content the manifest stays empty, and no group is asked for.
        if (content.isNone()) return manifest;
        Fields groups(content, _place);
        manifest.fnt = records(groups, "fnt", "fnt");
        manifest.spriteframe = records(groups, "spriteframe", "plist");
        manifest.spine = records(groups, "spine", "json");
        manifest.texture = paths(groups, "texture");
        manifest.code = paths(groups, "code");
        manifest.csb = paths(groups, "csb");
        manifest.sound = paths(groups, "sound");
        groups.done();
        return manifest;
    }

private:
    std::vector<Manifest::Files> records(Fields& groups, const char* group, const char* main) {
        std::vector<Manifest::Files> found;
        const DataPlace::Step step(_place, group);
        for (const Value& entry : groups.list(group).items()) {
            Fields fields(entry, _place);
            Manifest::Files files{fields.path("png"), fields.path(main), {}};
            // Only skeletons have an atlas; for the other kinds it stays empty.
            if (std::string_view(group) == "spine") files.atlas = fields.path("atlas");
            fields.done();
            // The order is judged by the main file against the last entry that was kept, not
            // against one that was dropped. The first entry is compared with an empty text, which
            // sorts before every path.
            if (belongs(files.main, found.empty() ? std::string() : found.back().main))
                found.push_back(std::move(files));
        }
        return found;
    }

    std::vector<std::string> paths(Fields& groups, const char* group) {
        std::vector<std::string> found;
        const DataPlace::Step step(_place, group);
        for (const Value& entry : groups.list(group).items()) {
            if (belongs(entry.asText(), found.empty() ? std::string() : found.back())) found.push_back(entry.asText());
        }
        return found;
    }

    /// What lies elsewhere is left out; a wrong order is only told.
    bool belongs(const std::string& path, const std::string& before) {
        if (!path.starts_with(_folder) || !isSafePath(path))
            return _place.fault("\"{}\" lies outside the package", path), false;
        // Equal paths count as a wrong order too, so a duplicate is told but stays in the list.
        if (path <= before) _place.fault("\"{}\" should stand before \"{}\"", path, before);
        return true;
    }

    // Has to stay declared before the place, which is built from it.
    std::string _folder;
    DataPlace _place;
};

}

Manifest Manifest::load(std::string_view package) { return Reader(package).read(); }

}
