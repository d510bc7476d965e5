#include "src/UI/CreatorUI/NodeTypes.h"

#include "engine/App.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/Sprite.h"
#include "engine/storage/Files.h"
#include "src/Common/DataFile.h"
#include "src/UI/CreatorUI/StandIn.h"

namespace ravo {

namespace {

// The frame is set in either case; an empty name tells that it is the real image.
struct Picture {
    SpriteFramePtr frame;
    std::string missing;  // its name, when a stand-in takes its place
};

/// A frame of a loaded sheet, or an image file.
Picture picture(Fields& fields, std::string_view frameKey, std::string_view textureKey) {
    // Equal answers mean that both fields are there or neither is, and both cases are faults.
    if (fields.has(frameKey) == fields.has(textureKey))
        fields.place().fault("needs either {} or {}", frameKey, textureKey);
    const std::string frame = fields.path(frameKey), texture = fields.path(textureKey);
    if (frame.empty() == texture.empty()) return {standInFrame(), "?"};
    // A frame has to be in a sheet that is loaded already, while a texture is looked for among the
    // files. The "#" below marks the name of a frame.
    const bool there = frame.empty() ? app().files().exists(texture) : app().frames().find(frame) != nullptr;
    if (auto found = there ? app().frames().image(frame.empty() ? texture : "#" + frame) : nullptr) return {found, {}};
    // One of the two names is empty here, so joining them gives the one that was asked for.
    fields.place().fault("no {} \"{}\"", frame.empty() ? "image" : "frame", frame + texture);
    return {standInFrame(), frame + texture};
}

/// The editor's box: stretches what is drawn, holds what lies in it.
template <class N>
Own<N> sized(Own<N> node, Fields& fields) {
    // "size" wins over "content_size". A size of zero leaves the node as large as it made itself.
    if (const Size size = fields.size(fields.has("size") ? "size" : "content_size"); size != Size())
        node->setSize(size);
    return node;
}

/// A stand-in has its own border.
Rect insets(Fields& fields, const Picture& picture) {
    const Rect given = fields.rect("cap_insets");
    return picture.missing.empty() ? given : Rect();
}

template <class N>
Own<N> pictured(Own<N> node, Fields& fields, const Picture& picture) {
    node = sized(std::move(node), fields);
    if (picture.missing.empty()) return node;
    const Size size = node->size();
    // The last part of the path is enough: "shop/icons/gem" shows as "gem". Without a slash, rfind
    // gives npos, and npos + 1 wraps to 0, which keeps the whole name.
    auto name = Label::system(picture.missing.substr(picture.missing.rfind('/') + 1), 16);
    name->setPosition(size.center());
    // Shrinks only, never enlarges: a name 120 wide on a node 60 wide gets 0.5. The lower bound of
    // 1 keeps an empty width from dividing by zero.
    name->setScale(std::min(1.f, size.width / std::max(1.f, name->size().width)));
    node->addChild(std::move(name));
    return node;
}

Own<Node> makeNode(Fields& fields) { return sized(Node::create(), fields); }

Own<Node> makeSprite(Fields& fields) {
    const Picture image = picture(fields, "frame", "texture");
    return pictured(std::make_unique<Sprite>(image.frame), fields, image);
}

Own<Node> makeScale9Sprite(Fields& fields) {
    const Picture image = picture(fields, "frame", "texture");
    return pictured(std::make_unique<Scale9Sprite>(image.frame, insets(fields, image)), fields, image);
}

Own<Node> makeButton(Fields& fields) {
    const Picture normal = picture(fields, "frame_normal", "texture_normal");
    // These states are optional: with neither field the button gets nullptr and no fault is told.
    // Once one is named, it has to be found like the normal image.
    const auto state = [&](std::string_view frame, std::string_view texture) {
        return fields.has(frame) || fields.has(texture) ? picture(fields, frame, texture).frame : nullptr;
    };
    const SpriteFramePtr down = state("frame_down", "texture_down"),
                         disabled = state("frame_disable", "texture_disable");
    // The insets of the normal image are handed over for the whole button, and only its absence is
    // written on the button.
    auto button = std::make_unique<Button>(normal.frame, down, disabled, insets(fields, normal));
    button->setPressedScale(fields.number("button_scale", 1));
    return pictured(std::move(button), fields, normal);
}

Own<Node> makeSpriteBar(Fields& fields) {
    const Picture image = picture(fields, "frame", "texture");
    auto bar = std::make_unique<ProgressBar>(image.frame);
    bar->setCapInsets(insets(fields, image));
    bar->setPercentage(100);  // as it was drawn, until the screen sets it
    return pictured(std::move(bar), fields, image);
}

// The last step for both label types, after font and text are set: line height, alignment and
// wrapping.
Own<Label> finishLabel(Own<Label> label, Fields& fields) {
    label->setLineHeight(fields.number("lineHeight"));
    const auto align = [&](std::string_view key) {
        // A missing field counts as 1, the centre. Another code, such as 3, is reported and
        // centred as well.
        const float code = fields.number(key, 1);
        if (code != 0 && code != 1 && code != 2) fields.place().fault("{} should be 0, 1 or 2", key);
        return code == 0 ? Align::Left : code == 2 ? Align::Right : Align::Center;
    };
    const Align across = align("horizontal_align"), down = align("vertical_align");
    label->setAlign(across, down);
    const float overflow = fields.number("overflow");
    if (overflow != 0 && overflow != 3)
        fields.place().fault("overflow should be 0 (one box round the text) or 3 (wraps)");
    // Only the width of the box is used when the text wraps; the height of 0 leaves it open. Other
    // overflow values, also the faulty ones, get no box.
    if (const Size box = fields.size("label_size"); overflow == 3) label->setBox({box.width, 0});
    fields.ignore({"content_size"});  // always label_size again
    return label;
}

/// Empty, for the stand-in font, when there is none.
std::string font(Fields& fields) {
    const std::string file = fields.path("font_name");
    if (app().files().exists(file)) return file;
    fields.place().fault("no font \"{}\"", file);
    return {};
}

Own<Node> makeBitmapLabel(Fields& fields) {
    auto label = Label::bitmap(font(fields), fields.text("text"));
    // Without the field the label keeps the size that the bitmap font gives it.
    if (fields.has("font_size")) label->setFontSize(fields.number("font_size"));
    return finishLabel(std::move(label), fields);
}

Own<Node> makeTrueTypeLabel(Fields& fields) {
    auto label = Label::ttf(font(fields), fields.number("font_size"), fields.text("text"));
    const float width = fields.number("stroke_size");
    // An outline needs both a colour and a width above 0; the shadow below needs only its colour.
    if (const auto color = fields.color("stroke_color"); color && width > 0) label->setOutline(*color, width);
    const Vec2 offset = fields.point("shadow_offset");
    const float blur = fields.number("shadow_blur");
    if (const auto color = fields.color("shadow_color")) label->setShadow(*color, offset, blur);
    return finishLabel(std::move(label), fields);
}

// Makes a skeleton from the nested record "spine". A wrong skin or animation is only reported and
// the skeleton is still used; without the skeleton itself, a plain node takes its place.
Own<Node> makeSkeleton(Fields& fields) {
    fields.ignore({"content_size"});
    Fields spine(fields.record("spine"), fields.place());
    const std::string name = spine.path("name"), animation = spine.text("animation");
    const bool loop = spine.flag("isLoop");
    if (const std::string skin = spine.text("defaultSkin"); !skin.empty() && skin != "default")
        fields.place().fault("unknown skin \"{}\"", skin);
    spine.done();
    // The file is asked for first, and creating may still fail, so both ways end in the same
    // nullptr test.
    auto skeleton = app().files().exists(name + ".json") ? Skeleton::create(name) : nullptr;
    if (!skeleton) {
        fields.place().fault("no skeleton \"{}\"", name);
        return Node::create();
    }
    if (!animation.empty() && !skeleton->play(animation, loop))
        fields.place().fault("{} has no animation \"{}\"", name, animation);
    return skeleton;
}

// Clips what lies in it only when "clipAble" is set; otherwise it is a box like any other.
Own<Node> makePanel(Fields& fields) {
    auto panel = std::make_unique<ClipNode>();
    Fields settings(fields.record("panelNode"), fields.place());
    panel->setClips(settings.flag("clipAble"));
    settings.done();
    return sized(std::move(panel), fields);
}

Own<Node> makeClipNode(Fields& fields) {
    auto clip = std::make_unique<ClipNode>();
    Fields settings(fields.record("clipNode"), fields.place());
    clip->setInverted(settings.flag("inverted"));
    // Another type is reported, but the node is made all the same and takes its size from the
    // record.
    if (settings.number("type") != 0) fields.place().fault("clipNode type should be 0, the node's own box");
    settings.done();
    return sized(std::move(clip), fields);
}

// Ties a type's name to its maker. A new type needs a maker with this signature and a row in the
// table.
struct Row {
    std::string_view type;
    Own<Node> (*make)(Fields& fields);
};
constexpr Row kTypes[] = {
    {"RVNode", makeNode},           {"RVSprite", makeSprite},      {"RVScale9Sprite", makeScale9Sprite},
    {"RVButton", makeButton},       {"RVBMFont", makeBitmapLabel}, {"RVTTFFont", makeTrueTypeLabel},
    {"RVSpine", makeSkeleton},      {"RVPanel", makePanel},        {"RVClipNode", makeClipNode},
    {"RVSpriteBar", makeSpriteBar},
};

}

Own<Node> makeLayoutNode(Fields& fields) {
    const std::string type = fields.text("type", "RVNode");
    for (const Row& row : kTypes)
        if (row.type == type) return row.make(fields);
    fields.place().fault("unknown node type \"{}\"", type);
    // Still takes the size from the record, so an unknown type keeps its box in the layout.
    return makeNode(fields);
}

}
