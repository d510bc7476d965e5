/*
 * Turns layout records into live nodes under a given parent. createUi starts a new Builder, which
 * takes the parsed file from a cache, applies the header and walks the records: a record becomes a
 * kit piece, else a plain layout node, or, as a UI_FILE, another run of buildLayout below a
 * holder. The Builder's members carry state through that recursion: upright flag, colour family,
 * chain of open layouts and one budget for the whole build. Two queries stand beside it, for an
 * upright form and for the buttons of a built tree.
 */
#include "src/UI/CreatorUI/CreatorUITools.h"

#include "engine/App.h"
#include "engine/render/Texture.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Skeleton.h"
#include "engine/storage/Files.h"
#include "src/Common/DataFile.h"
#include "src/UI/CreatorUI/Controllers.h"
#include "src/UI/CreatorUI/KitPieces.h"
#include "src/UI/CreatorUI/LayoutRecords.h"
#include "src/UI/CreatorUI/NodeTypes.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

namespace ravo {

namespace {

// A broken package may embed layouts in a long chain, or a thousandfold: one build stops here.
constexpr Budget kLayoutBudget{.entries = 20'000, .memory = 16 << 20, .depth = 100};

/// The file that holds a layout: "<layout>_v" without a file of its own is the upright form of "<layout>".
std::string_view layoutFile(std::string_view path) {
    // "shop/ui/list_v" stays as it is when shop/ui/list_v.json exists and becomes "shop/ui/list"
    // otherwise. The answer is a view into the argument, so the caller's string has to outlive it.
    if (!path.ends_with("_v") || app().files().exists(std::string(path) + ".json")) return path;
    return path.substr(0, path.size() - 2);
}

/// The layouts as they were read: the rows of a list are built from one.
class Layouts : public Single<Layouts> {
public:
    Value read(DataPlace& place) {
        // The exchange stores the new count while comparing it with the last one seen, so a change
        // of files empties the whole cache once.
        if (const int64_t changes = app().files().changes(); changes != std::exchange(_changes, changes))
            _known.clear();
        if (const auto known = _known.find(place.file()); known != _known.end()) return known->second;
        Value layout = readData(place);
        // A layout that could not be read is not remembered, so the next request tries the file
        // again.
        if (!layout.isNone()) _known.emplace(place.file(), layout);
        return layout;
    }

private:
    std::unordered_map<std::string, Value> _known;
    int64_t _changes = 0;
};

Vec2 layoutPosition(Fields& fields) { return fields.point(fields.has("at") ? "at" : "position"); }

class Builder {
public:
    bool buildLayout(std::string_view path, Node& parent);

private:
    void buildNodes(const Value& list, size_t first, Node& parent, Vec2 origin, DataPlace& place);
    void buildNode(const Value& record, Node& parent, Vec2 origin, DataPlace& place);
    void embed(Fields& fields, Node& parent, Vec2 origin);
    std::vector<std::string> _open;  // the layouts being built, each embedded in the one before
    std::string _family = "purple";  // the colours of the kit's pieces, handed down the tree
    bool _upright = false;
    Budget _left = kLayoutBudget;
    bool _isCut = false;
};

bool Builder::buildLayout(std::string_view path, Node& parent) {
    // Tested before layoutFile may cut the ending off. The flag stays set, so layouts embedded
    // further down are built upright without a "_v" of their own.
    _upright |= path.ends_with("_v");
    path = layoutFile(path);
    DataPlace place(path);
    const Value layout = Layouts::getInstance().read(place);
    if (layout.isNone()) return false;
    if (!layout.isList() || layout.empty()) return place.fault("should be a list: the header, then the nodes"), false;
    // Holds the resolved file path, the same form that embed looks for. The failing returns above
    // come before it, so they have nothing to undo.
    _open.emplace_back(path);

    const Value head = orientedRecord(layout[0], _upright, place);
    Fields header(head, place);
    const std::string outerFamily = std::exchange(_family, header.text("family", _family));
    if (const std::string name = header.text("name"); !name.empty() && name != path.substr(path.rfind('/') + 1))
        place.fault("its name \"{}\" is not the file's", name);
    for (const Value& sheet : header.list("plist").items())
        if (!isSafePath(sheet.text()) || !app().frames().loadSheet(sheet.text()))
            place.fault("no sheet \"{}\"", sheet.text());
    const Value& components = header.list("controllerList");
    header.ignore({"buttonList"});  // for the screens' authors; the checker holds it to the buttons that are there
    header.done();

    buildNodes(layout, 1, parent, {}, place);
    for (const Value& component : components.items()) addController(parent, component, place);
    _open.pop_back();
    _family = outerFamily;
    return true;
}

void Builder::buildNodes(const Value& list, size_t first, Node& parent, Vec2 origin, DataPlace& place) {
    if (list.size() <= first) return;
    if (_left.depth == 0)
        return place.fault("more than {} nodes inside each other: the rest is left out", kLayoutBudget.depth);
    // Depth is taken on the way down and given back after the loop, so it limits nesting, also
    // through embedded layouts, while siblings do not add up.
    --_left.depth;
    for (size_t i = first; i < list.size(); ++i) {
        const Value record = orientedRecord(list[i], _upright, place);
        // Copies are built like records written out one by one, each at the cost of an entry in
        // buildNode. Once the build is cut, repeats are not even expanded.
        if (!record.has("repeat"))
            buildNode(record, parent, origin, place);
        else if (!_isCut)
            for (const Value& copy : repeatedRecords(record, place, _left)) buildNode(copy, parent, origin, place);
    }
    ++_left.depth;
}

void Builder::buildNode(const Value& record, Node& parent, Vec2 origin, DataPlace& place) {
    // The exchange lets the fault be reported once, though the callers' loops go on and the
    // remaining records end here too.
    if (!_left.takeEntries(1)) {
        if (!std::exchange(_isCut, true))
            place.fault("more than {} nodes: the rest is left out", kLayoutBudget.entries);
        return;
    }
    const std::string name = record["name"].asText();
    const DataPlace::Step step(place, !name.empty() ? name : record["type"].asText("node"));
    Fields fields(record, place);
    if (fields.any("type").text() == "UI_FILE") return embed(fields, parent, origin);

    // Set before the piece is made, so a record's own family colours the piece itself as well as
    // its children; restored at the end for the siblings.
    const std::string outerFamily = std::exchange(_family, fields.text("family", _family));
    auto piece = makeKitPiece(fields, _family);
    const bool isPiece = piece != nullptr;
    Node& node = *parent.addChild(isPiece ? std::move(piece) : makeLayoutNode(fields));
    node.setName(fields.text("name"));
    node.setPosition(origin + layoutPosition(fields));
    // A piece keeps the anchor it was made with, which for a left-aligned Text is its left edge.
    node.setAnchor(fields.point("anchor", isPiece ? node.anchor() : Vec2{0.5f, 0.5f}));
    node.setScale(fields.point("scale", {1, 1}));
    node.setRotation(fields.number("rotation"));
    node.setVisible(fields.flag("visible", true));
    node.setOpacity(fields.number("opacity", 255));
    if (const auto color = fields.color("color")) {
        auto* label = dynamic_cast<Label*>(&node);
        label ? label->setTextColor(*color) : node.setColor(*color);  // a tint would reach the outline too
    }
    const Value &children = fields.list("children"), &components = fields.list("controllerList");
    fields.ignore({"is_controller"});
    fields.done();

    // Positions count from the lower left of the editor's box. A skeleton has no box here: it stands on its own origin.
    // In one of the kit's pieces they count from its middle.
    Vec2 inside;
    if (isPiece) {
        inside = node.size().center();
    } else if (dynamic_cast<Skeleton*>(&node)) {
        // With the anchor in the middle and a box of 200 by 100 this gives (-100, -50): a child at
        // (100, 50) lands on the skeleton's origin.
        const Size box = fields.size("content_size");
        inside = {-node.anchor().x * box.width, -node.anchor().y * box.height};
    }
    // Controllers come after the children, so the nodes they may work on are already there.
    buildNodes(children, 0, node, inside, place);
    for (const Value& component : components.items()) addController(node, component, place);
    _family = outerFamily;
}

/// One child of the parent for each instance, which no path counts.
void Builder::embed(Fields& fields, Node& parent, Vec2 origin) {
    const std::string path = fields.text("uiPath");
    auto holder = Node::create();
    holder->setNoStep(true);
    holder->setName(fields.text("ui_file_name"));
    holder->setPosition(origin + layoutPosition(fields));
    fields.done();
    const std::string file(layoutFile(path));
    // Compares resolved files, so a layout and its "_v" name that share one file count as the
    // same. Only the chain above is searched: one layout may stand twice side by side.
    if (std::ranges::find(_open, file) != _open.end()) return fields.place().fault("\"{}\" embeds itself", path);
    if (!app().files().exists(file + ".json")) return fields.place().fault("no layout \"{}\"", path);
    buildLayout(path, *parent.addChild(std::move(holder)));
}

void collectButtons(const Node& node, const std::string& above, std::vector<LayoutButton>& found) {
    for (const auto& child : node.children()) {
        // A holder adds nothing to the path: the btn_ok of a layout embedded in root is listed as
        // "root.btn_ok".
        if (child->isNoStep()) {
            collectButtons(*child, above, found);
        } else if (!child->name().empty()) {  // no path leads to the others
            const std::string path = above + child->name();
            if (auto* button = dynamic_cast<Button*>(child.get())) found.push_back({path, button});
            collectButtons(*child, path + ".", found);
        }
    }
}

}

Own<Node> CreatorUITools::createUi(std::string_view path) {
    auto holder = Node::create();
    holder->setName(path.substr(path.rfind('/') + 1));
    return createUi(path, *holder) ? std::move(holder) : nullptr;
}

Node* CreatorUITools::createUi(std::string_view path, Node& node) {
    if (path.ends_with(".csb")) path.remove_suffix(4);
    // buildLayout fails only before it adds a child, so after a nullptr `node` has gained no
    // nodes.
    return Builder().buildLayout(path, node) ? &node : nullptr;
}

bool hasPortraitLayout(std::string_view layout) {
    const std::string path(layout);
    if (app().files().exists(path + "_v.json")) return true;
    const auto text = isSafePath(path) ? app().files().read(path + ".json") : std::nullopt;
    return text && hasUprightFields(json::parse(*text));
}

std::vector<LayoutButton> layoutButtons(const Node& built) {
    std::vector<LayoutButton> found;
    collectButtons(built, "", found);
    return found;
}

}
