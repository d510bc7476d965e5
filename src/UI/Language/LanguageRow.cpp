/*
 * Lays one row of override values over a node that already has its look. The node's type decides
 * which keys are read: text style for labels, position, scale and anchor for any node, then either
 * skeleton or image keys. Most settings that a row leaves out keep the node's present value, and
 * art that is not found is reported at the row's place while the old art stays.
 */
#include "src/UI/Language/LanguageRow.h"

#include "engine/App.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Skeleton.h"
#include "engine/storage/Files.h"
#include "src/Common/DataFile.h"

namespace ravo {

namespace {

void applyText(Label& label, Fields& row) {
    if (row.has("label")) label.setText(row.text("label"));
    if (row.has("line_height")) label.setLineHeight(row.number("line_height"));
    if (const auto color = row.color("color")) label.setTextColor(*color);
    const auto stroke = row.color("stroke_color");
    const auto width = row.numberIfAny("stroke_size");
    // Colour and width are set together, so a row with only one of them takes the other from the
    // label.
    if (stroke || width) label.setOutline(stroke.value_or(label.outlineColor()), width.value_or(label.outlineWidth()));
    // Set on every call, also when the row has no such key, unlike the settings above.
    label.setFontVersion(static_cast<int>(row.number("ttf_version")));
}

void applyGeometry(Node& node, Fields& row) {
    const auto either = [&](const char* x, const char* y, Vec2 old) {
        return Vec2{row.number(x, old.x), row.number(y, old.y)};
    };
    node.setPosition(either("pos_x", "pos_y", node.position()));
    // Must come before the next step, which falls back on the scale set here: "scale" 2 with
    // "scale_x" 3 ends as (3, 2).
    if (const auto both = row.numberIfAny("scale")) node.setScale(*both);
    node.setScale(either("scale_x", "scale_y", node.scale()));
    node.setAnchor(either("anchor_point_x", "anchor_point_y", node.anchor()));
}

// Returns nullptr both for a key without a path, which is silent, and for art that is not there,
// which is reported. With a sheet, `&&` loads it before the frame is sought, and the frame's name
// includes `root`. Below "a/", the path "b.png" asks for the file "a/b.png", or for the frame
// "#a/b.png" when there is a sheet.
SpriteFramePtr image(Fields& row, std::string_view key, const std::string& sheet, const std::string& root) {
    const std::string path = row.path(key);
    if (path.empty()) return nullptr;
    const std::string full = root + path;
    const bool there = sheet.empty() ? app().files().exists(full)
                                     : app().frames().loadSheet(root + sheet) && app().frames().find(full);
    if (!there) row.place().fault("no {} \"{}\"", sheet.empty() ? "image" : "frame", full);
    return there ? app().frames().image(sheet.empty() ? full : "#" + full) : nullptr;
}

void applyImages(Node& node, Fields& row, const std::string& root) {
    const std::string sheet = row.path("plist");
    if (auto* button = dynamic_cast<Button*>(&node)) {
        const auto state = [&](std::string_view key, const SpriteFramePtr& held) {
            const auto changed = image(row, key, sheet, root);
            return changed ? changed : held;
        };
        // All three states are set at once, so a state without a new image is handed its present
        // frame again.
        button->setImages(state("normal", button->normalFrame()), state("pressed", button->pressedFrame()),
                          state("disabled", button->disabledFrame()));
    } else if (auto* stretched = dynamic_cast<Scale9Sprite*>(&node)) {
        if (const auto frame = image(row, "path", sheet, root)) stretched->setFrameKeepingSize(frame);
    } else if (auto* sprite = dynamic_cast<Sprite*>(&node)) {
        if (const auto frame = image(row, "path", sheet, root)) sprite->setFrame(frame);
    }
}

void applySkeleton(Skeleton& skeleton, Fields& row, const std::string& root) {
    const std::string path = row.path("path");
    // Comes before `play`, so that the animation is sought in the new skeleton. A row with only
    // "ani_name" plays it on the skeleton already there.
    if (!path.empty() && !skeleton.setSkeleton(root + path)) row.place().fault("no skeleton \"{}{}\"", root, path);
    const std::string animation = row.text("ani_name");
    const bool loop = row.flag("ani_loop");
    if (!animation.empty() && !skeleton.play(animation, loop)) row.place().fault("no animation \"{}\"", animation);
}

}

void applyLanguageRow(Node& node, const Value& values, std::string_view root, const DataPlace& place) {
    Fields row(values, place);
    if (auto* label = dynamic_cast<Label*>(&node)) applyText(*label, row);
    applyGeometry(node, row);
    // The slash is added only to a given root; an empty one would otherwise turn relative paths
    // into absolute ones.
    const std::string folder = root.empty() ? std::string() : std::string(root) + "/";
    if (auto* skeleton = dynamic_cast<Skeleton*>(&node))
        applySkeleton(*skeleton, row, folder);
    else
        applyImages(node, row, folder);
    row.done();
}

}
