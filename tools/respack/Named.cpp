/*
 * Walks the resource tree and collects each image and sheet that its JSON data names, with the
 * best guess at the size of each image. Layouts are read during the walk and remembered, because
 * the language tables take their sizes from the layouts' nodes and so have to wait until the walk
 * is over. All three kinds of data end in name(), which checks an image's name and merges repeated
 * mentions into one record. Bad data doesn't stop the reading: it becomes a line in the faults or
 * counts as absent.
 */
#include "tools/respack/Named.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <nlohmann/json.hpp>

namespace fs = std::filesystem;
using Json = nlohmann::json;

namespace {

constexpr int kDefaultSize = 64, kLargest = 2048;

// Lookups that never fail: a field of another type counts as absent.
const Json& field(const Json& record, const char* name) {
    // Static, so that the reference handed out for an absent field outlives the call.
    static const Json none;
    const auto found = record.is_object() ? record.find(name) : record.end();
    return record.is_object() && found != record.end() ? *found : none;
}
std::string text(const Json& value) { return value.is_string() ? value.get<std::string>() : std::string(); }
int pixels(const Json& value) {
    // Clamped before rounding, so that a negative or huge number in the data can't overflow an
    // int: -5 becomes 0, and 0 stands for an unknown size.
    return value.is_number() ? int(std::lround(std::clamp(value.get<double>(), 0.0, 1e4))) : 0;
}

bool isImage(const std::string& name) { return name.ends_with(".png"); }

std::string withoutExtension(const std::string& path) { return path.substr(0, path.rfind('.')); }

class Reader {
public:
    explicit Reader(const fs::path& res) : _res(res) {}

    NamedImages read() {
        std::vector<fs::path> tables, manifests;
        for (const auto& entry : fs::recursive_directory_iterator(_res)) {
            const fs::path& path = entry.path();
            if (path.extension() != ".json") continue;
            const std::string folder = path.parent_path().filename();
            if (folder == "ui") readLayout(path);
            if (folder == "LanguageConfig") tables.push_back(path);
            if (path.filename() == "All_Res_Config.json") manifests.push_back(path);
        }
        // Needs all layouts in _layouts, and the directory walk comes in no fixed order.
        for (const auto& path : tables) readTable(path);
        for (const auto& path : manifests) readManifest(path);
        // Sorted, since the order of the walk would otherwise show in the result.
        std::ranges::sort(_images.read);
        std::ranges::sort(_images.faults);
        return std::move(_images);
    }

private:
    Json parse(const fs::path& path) {
        // Noted before parsing, so a broken file is listed as read too. It yields a null value, in
        // which the lookups find nothing.
        _images.read.push_back(path);
        try {
            return Json::parse(std::ifstream(path));
        } catch (const Json::exception& fault) {
            _images.faults.push_back(path.string() + ": " + fault.what());
            return {};
        }
    }

    void name(const std::string& image, bool isFrame, NamedImage found) {
        if (!isImage(image)) return;
        if (image.starts_with('/') || image.find("..") != std::string::npos) {
            _images.faults.push_back(image + ": lies outside the resources");
            return;
        }
        // A size with a missing side is dropped whole for a default square, whose trust of 0 lets
        // a size from any layout node replace it.
        if (!found.width || !found.height) found.width = found.height = kDefaultSize, found.trust = 0;
        found.width = std::min(found.width, kLargest), found.height = std::min(found.height, kLargest);
        NamedImage& known = (isFrame ? _images.frames : _images.files)[image];
        // Trust goes first, then area, then width: a plain 40 x 40 sprite (trust 2) beats a
        // stretched 300 x 200 one (trust 1). A new record has trust -1, so the first mention
        // replaces it. As equal ranks mean equal sizes, the order of reading doesn't matter.
        const auto rank = [](const NamedImage& i) { return std::tuple(i.trust, i.width * i.height, i.width); };
        // Merged apart from the size, which may come from a mention without them. The greater
        // string wins, so a filled one beats an empty one in either order.
        const std::string sheet = std::max(known.sheet, found.sheet), standIn = std::max(known.standIn, found.standIn);
        if (rank(found) > rank(known)) known = found;
        known.sheet = sheet;
        known.standIn = standIn;
    }

    static NamedImage sizeOf(const Json& node) {
        const Json &size = field(node, "content_size"), &insets = field(node, "cap_insets");
        NamedImage image{pixels(field(size, "width")), pixels(field(size, "height")), 2, {}, {}};
        if (insets.is_object()) {  // the border is as wide on the far side
            // Guesses one side of a stretched image from its insets: a border of 12 and a middle
            // of 4 give 2 * 12 + 4 = 28. An empty middle still gets one pixel to stretch. Without
            // insets on this axis the node's size stands.
            const auto own = [&](int drawn, const char* start, const char* length) {
                const int border = pixels(field(insets, start)), middle = pixels(field(insets, length));
                return border + middle == 0 ? drawn : 2 * border + std::max(middle, 1);
            };
            image = {own(image.width, "x", "width"), own(image.height, "y", "height"), 1, {}, {}};
        }
        return image;
    }

    void readLayout(const fs::path& path) {
        // The key leaves out the "ui" folder: shop/ui/main.json is kept as shop/main, where
        // readTable() looks it up.
        const Json& layout = _layouts[path.parent_path().parent_path() / path.stem()] = parse(path);
        if (!layout.is_array() || layout.empty()) return;
        for (const Json& sheet : field(layout[0], "plist")) addSheet(text(sheet));
        // The first element holds the list of sheets; the nodes follow it.
        for (size_t i = 1; i < layout.size(); ++i) readNode(layout[i]);
    }

    void readNode(const Json& node) {
        const NamedImage size = sizeOf(node);
        for (const char* key : {"frame", "frame_normal", "frame_down", "frame_disable"})
            name(text(field(node, key)), true, size);
        for (const char* key : {"texture", "texture_normal", "texture_down", "texture_disable"})
            name(text(field(node, key)), false, size);
        for (const Json& child : field(node, "children")) readNode(child);
    }

    // The node that a slash path leads to, in the layout alone: embedded layouts are not followed.
    static const Json& find(const Json& nodes, const std::string& path) {
        static const Json none;
        const size_t slash = path.find('/');
        // For "panel/title" this finds the node "panel" and then searches its children for
        // "title". The first node with a fitting name decides: later ones of the same name are not
        // tried.
        for (const Json& node : nodes)
            if (field(node, "type").is_string() && text(field(node, "name")) == path.substr(0, slash))
                return slash == std::string::npos ? node : find(field(node, "children"), path.substr(slash + 1));
        return none;
    }

    // Pictures of a language lie in the package's twin for it. A "default" row serves every language without its own.
    void readTable(const fs::path& path) {
        // Three levels up from the table: shop/x/LanguageConfig/main.json belongs to the package
        // shop and to its layout main.
        const fs::path package = path.parent_path().parent_path().parent_path();
        const std::string folder = package.lexically_relative(_res);
        const Json table = parse(path), &layout = _layouts[package / path.stem()];
        for (const auto& [nodePath, rows] : table.items()) {
            if (!rows.is_object()) continue;
            // A path that leads to no node gives a size of 0, which name() turns into the default.
            const NamedImage size = sizeOf(find(layout, nodePath));
            const Json& other = field(rows, "default");
            readRow(field(rows, "English"), folder, folder, size);
            for (const auto& [language, suffix] :
                 {std::pair{"German", "_german"}, {"Chinese", "_chinese"}, {"Japanese", "_japanese"}})
                readRow(rows.contains(language) ? rows[language] : other, folder + suffix, folder, size);
        }
    }

    void readRow(const Json& row, const std::string& folder, const std::string& base, NamedImage size) {
        const std::string sheet = text(field(row, "plist"));
        for (const char* key : {"path", "normal", "pressed", "disabled"}) {
            const std::string image = text(field(row, key));
            if (!isImage(image)) continue;
            if (!sheet.empty()) size.sheet = addSheet(folder + "/" + sheet);
            if (folder != base) size.standIn = base + "/" + image;
            name(folder + "/" + image, !sheet.empty(), size);
        }
    }

    void readManifest(const fs::path& path) {
        const Json manifest = parse(path);
        for (const Json& sheet : field(manifest, "spriteframe")) addSheet(text(field(sheet, "plist")));
        // A manifest knows no sizes, so these images get the default unless a layout or table
        // tells more.
        for (const Json& image : field(manifest, "texture")) name(text(image), false, {});
    }

    std::string addSheet(const std::string& plist) {
        // The insert returns the stored name whether or not it was there before.
        return plist.ends_with(".plist") ? *_images.sheets.insert(withoutExtension(plist)).first : std::string();
    }

    fs::path _res;
    std::map<fs::path, Json> _layouts;  // by package folder / name
    NamedImages _images;
};

}

NamedImages readNamedImages(const fs::path& res) { return Reader(res).read(); }
