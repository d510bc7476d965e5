/*
 * Makes the ready-drawn pieces that a layout asks for by type. makeKitPiece looks the type up in a
 * table and calls its function with a Piece, which wraps the record and offers the shared steps:
 * sizes with a fallback, images, captions, icons and the adding of named parts. An outer node that
 * has a size gets it before its parts, since these are placed from the parent's middle as it is
 * then. The caller's colour family picks the folder of the coloured images. A missing image is
 * reported and replaced, so that the piece can still be made.
 */
#include "src/UI/CreatorUI/KitPieces.h"

#include "engine/App.h"
#include "engine/scene/Button.h"
#include "engine/scene/Skeleton.h"
#include "engine/storage/Files.h"
#include "src/Common/DataFile.h"
#include "src/UI/CreatorUI/KitText.h"
#include "src/UI/CreatorUI/StandIn.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr Vec2 kPieceMiddle{0.5f, 0.5f};
constexpr int kOverContent = 1;  // the z-order of parts that the layout's own children must not cover

/// Every image that stretches does so at its middle: in both directions, or only across, as a whole from top to bottom.
enum class Stretch { Whole, Across, Both };

// A 40 by 20 frame gives {19, 0, 2, 20} across and {19, 9, 2, 2} in both directions: that middle
// grows while the corners keep their shape. Whole makes the entire frame the middle, so all of it
// scales.
Rect middleOf(const SpriteFrame& frame, Stretch stretch) {
    const Size size = frame.size;
    if (stretch == Stretch::Whole) return {0, 0, size.width, size.height};
    if (stretch == Stretch::Across) return {size.width / 2 - 1, 0, 2, size.height};
    return {size.width / 2 - 1, size.height / 2 - 1, 2, 2};
}

/// A frame of the sheet "<package>/textures/<sheet>" in whose folder it lies, or an image file.
SpriteFramePtr findPieceImage(const std::string& path) {
    if (path.empty()) return nullptr;
    // Frames already loaded come first, then the sheet, then a single file; nullptr means that
    // none of them has it.
    if (auto known = app().frames().find(path)) return known;
    constexpr std::string_view kTextures = "/textures/";
    const size_t textures = path.find(kTextures);
    // For "kit/textures/icons/clock.png" this is the slash after "icons", so the sheet is
    // kit/textures/icons.plist. A path with no folder below textures goes straight to the single
    // file.
    const size_t folder = textures == path.npos ? path.npos : path.find('/', textures + kTextures.size());
    if (folder != path.npos) {
        const std::string sheet = path.substr(0, folder) + ".plist";
        if (app().files().exists(sheet)) app().frames().loadSheet(sheet);
        if (auto frame = app().frames().find(path)) return frame;
    }
    return app().files().exists(path) ? app().frames().image(path) : nullptr;
}

/// One piece while it is made: reads its record, and makes the parts that pieces share.
class Piece {
public:
    // Keeps references to the record and a view of the family, so it must not outlive them;
    // makeKitPiece passes a temporary that ends with the call.
    Piece(Fields& fields, std::string_view family) : fields(fields), _family(family), _names(fields.record("names")) {}

    Size size(Size fallback) const {
        const Size given = fields.size("size");
        return given == Size() ? fallback : given;
    }

    /// By its path, or by its bare name one of the kit's icons.
    SpriteFramePtr image(const std::string& name) const {
        // "clock" becomes kit/textures/icons/clock.png; a name with a slash is taken as a path.
        const bool bare = name.find('/') == std::string::npos;
        if (auto found = findPieceImage(bare ? "kit/textures/icons/" + name + ".png" : name)) return found;
        fields.place().fault("no image \"{}\"", name);
        // The piece functions dereference frames without a test, so a missing image must still
        // yield one.
        return standInFrame();
    }
    SpriteFramePtr common(std::string_view name) const {
        return image(fmt::format("kit/textures/common/{}.png", name));
    }
    SpriteFramePtr colored(std::string_view name) const {
        return image(fmt::format("kit/textures/{}/{}.png", _family, name));
    }
    SpriteFramePtr ground() const { return image(fmt::format("kit/nopack/ground_{}.png", _family)); }

    /// Puts a part into `parent`, `offset` from its middle, under the name that the layout wants for it.
    template <class N>
    N& add(Node& parent, std::string_view name, Own<N> part, Vec2 offset = {}, int zOrder = 0) const {
        // The layout may rename a part through "names", for instance "label" to "txt_count";
        // without an entry the part keeps its usual name.
        part->setName(_names[name].asText(name));
        part->setAnchor(kPieceMiddle);
        // Computed from the parent's present size, so the parent has to be sized before its parts
        // are added.
        part->setPosition(parent.size().center() + offset);
        return *parent.addChild(std::move(part), zOrder);
    }

    // Style and size are defaults that the record's "style" and "font_size" override; width and
    // height are the limits handed to keepLabelWithin, with no limit on the height unless one is
    // set.
    struct Caption {
        std::string_view style;
        float size, width;
        Vec2 offset = {};
        std::string_view field = "text";
        float height = std::numeric_limits<float>::infinity();
    };
    /// The part "label", if the record has words for it, be they "".
    Label* caption(Node& parent, const Caption& how) const {
        if (!fields.has(how.field)) return nullptr;
        auto made = makeStyledLabel(fields, fields.text("style", how.style), fields.number("font_size", how.size));
        Label& label = add(parent, "label", std::move(made), how.offset, kOverContent);
        setLabelWords(label, fields, how.field);
        keepLabelWithin(label, how.width, how.height);
        return &label;
    }

    /// The part "icon", as large as fits a square of that side.
    bool icon(Node& parent, float side, Vec2 offset, std::string_view fallback = {}) const {
        const std::string name = fields.has("icon") ? fields.path("icon") : std::string(fallback);
        if (name.empty()) return false;
        Sprite& sprite = add(parent, "icon", std::make_unique<Sprite>(image(name)), offset);
        // A 128 by 64 image for a side of 64 is scaled by 0.5. The floor of 1 keeps an image
        // without a size from dividing by zero.
        sprite.setScale(side / std::max({sprite.size().width, sprite.size().height, 1.f}));
        return true;
    }

    Fields& fields;

private:
    std::string_view _family;
    const Value& _names;
};

Own<Scale9Sprite> stretchedTo(const SpriteFramePtr& frame, Size size, Stretch stretch = Stretch::Both) {
    auto sprite = std::make_unique<Scale9Sprite>(frame, middleOf(*frame, stretch));
    sprite->setSize(size);
    return sprite;
}

Own<Button> pressable(const SpriteFramePtr& frame, Size size, Stretch stretch) {
    auto button = std::make_unique<Button>(frame, nullptr, nullptr, middleOf(*frame, stretch));
    button->setSize(size);
    button->setPressedScale(1.06f);
    return button;
}

Own<Button> roundButton(const Piece& piece, const std::string& sign, Size size = {64, 64}) {
    return pressable(piece.common("round_" + sign), size, Stretch::Whole);
}

Own<Node> titleRibbon(const Piece& piece, Size size, std::string_view field) {
    auto ribbon = stretchedTo(piece.colored("ribbon"), size, Stretch::Across);
    // At 620 by 104 the words get size 52, at most 450 of width and a place 10.4 above the middle.
    piece.caption(*ribbon, {"title", size.height * 0.5f, size.width - 170, {0, size.height * 0.1f}, field});
    return ribbon;
}

/// Has no box of its own, so that it can be a dialog's "root": what code puts into it counts from its middle.
Own<Node> windowPiece(const Piece& piece) {
    const Size size = piece.size({860, 540});
    auto window = Node::create();
    const auto ground = piece.fields.has("image") ? piece.image(piece.fields.path("image")) : piece.ground();
    // For 860 by 540 the ground is 824 by 504 and the frame 876 by 556, so the ground ends 26
    // inside the frame's outer edge. The frame is added later and lies over it.
    piece.add(*window, "ground", stretchedTo(ground, {size.width - 36, size.height - 36}, Stretch::Whole));
    piece.add(*window, "frame", stretchedTo(piece.colored("frame"), {size.width + 16, size.height + 16}));
    if (piece.fields.has("title")) {
        const Size ribbon{std::clamp(size.width - 170, 300.f, 700.f), 104};
        // The ribbon's middle lies 14 below the window's upper edge, so its 104 of height rise 38
        // above the window.
        piece.add(*window, "title", titleRibbon(piece, ribbon, "title"), {0, size.height / 2 - 14}, kOverContent);
    }
    // The button's middle lies 18 in from the upper right corner: for 860 by 540 at (412, 252)
    // from the window's middle.
    if (piece.fields.flag("close"))
        piece.add(*window, "btn_close", roundButton(piece, "close"), size.center() - Vec2{18, 18}, kOverContent);
    return window;
}

/// Covers the window whichever way the device is held.
Own<Node> backdropPiece(const Piece& piece) {
    return stretchedTo(piece.ground(), piece.size({1720, 1720}), Stretch::Whole);
}

Own<Node> titlePiece(const Piece& piece) { return titleRibbon(piece, piece.size({620, 104}), "text"); }

Own<Node> panelPiece(const Piece& piece) { return stretchedTo(piece.colored("panel"), piece.size({400, 240})); }

Own<Node> rowPiece(const Piece& piece) {
    const bool lit = piece.fields.flag("lit");
    return stretchedTo(piece.colored(lit ? "row_lit" : "row"), piece.size({720, 88}));
}

Own<Node> cellPiece(const Piece& piece) {
    const Size size = piece.size({130, 140});
    const bool lit = piece.fields.flag("lit");
    auto cell = stretchedTo(piece.colored(lit ? "row_lit" : "cell"), size);
    // Words take a strip at the bottom, 22 percent of the height but at most 40: 130 by 140 gives
    // a foot of 30.8 and a square side of 109.2. Without text the square may use the full height.
    const float foot = piece.fields.has("text") ? std::min(size.height * 0.22f, 40.f) : 0;
    const float side = std::min(size.width, size.height - foot);
    // Raised by half the foot, as the icon is, to stay centred in the space above the words.
    piece.add(*cell, "light", stretchedTo(piece.common("light"), {side, side}, Stretch::Whole), {0, foot / 2});
    piece.icon(*cell, side * 0.78f, {0, foot / 2});
    piece.caption(*cell, {"number", foot * 0.85f, size.width - 18, {0, foot / 2 + 12 - size.height / 2}});
    return cell;
}

Own<Node> bubblePiece(const Piece& piece) {
    struct Tail {
        std::string_view side;
        Vec2 way;
        float turn;
    };
    static constexpr Tail kTails[] = {
        {"down", {0, -1}, 0}, {"left", {-1, 0}, 90}, {"up", {0, 1}, 180}, {"right", {1, 0}, 270}};
    const Size size = piece.size({300, 100});
    auto bubble = stretchedTo(piece.common("bubble"), size);
    const std::string side = piece.fields.text("tail", "down");
    if (const Tail* tail = std::ranges::find(kTails, side, &Tail::side); tail != std::end(kTails)) {
        // The tail's middle lies 3 beyond the edge: on a 300 by 100 bubble "left" gives (-153, 0)
        // and "down" (0, -53).
        const Vec2 at{tail->way.x * (size.width / 2 + 3), tail->way.y * (size.height / 2 + 3)};
        piece.add(*bubble, "tail", std::make_unique<Sprite>(piece.common("tail")), at).setRotation(tail->turn);
    } else if (side != "none") {
        piece.fields.place().fault("tail should be down, left, up, right or none");
    }
    // No text means no label, hence the test. A 300 wide bubble gives the words a box 264 wide.
    if (Label* label = piece.caption(*bubble, {"ink", 0, size.width})) label->setBox({size.width - 36, 0});
    return bubble;
}

Own<Node> tabPiece(const Piece& piece) {
    const Size size = piece.size({200, 64});
    auto tab = pressable(piece.colored("tab"), size, Stretch::Across);
    // Made for every tab and merely hidden when not selected, so that switching takes no more than
    // its visibility. It has the tab's full size and covers it; the caption lies above both.
    piece.add(*tab, "on", stretchedTo(piece.colored("tab_on"), size, Stretch::Across))
        .setVisible(piece.fields.flag("selected"));
    piece.caption(*tab, {"heading", size.height * 0.46f, size.width - 30});
    return tab;
}

Own<Node> barPiece(const Piece& piece) {
    const Size size = piece.size({400, 36});
    auto track = stretchedTo(piece.common("track"), size, Stretch::Across);
    const auto fill = piece.common("fill_" + piece.fields.text("fill", "green"));
    ProgressBar& bar = piece.add(*track, "bar", std::make_unique<ProgressBar>(fill));
    bar.setCapInsets(middleOf(*fill, Stretch::Across));
    bar.setSize({size.width - 10, size.height * 0.72f});
    bar.setPercentage(piece.fields.number("percent"));
    if (piece.fields.has("text")) bar.setOpacity(180);  // the words stand out, also where the fill ends below them
    // At 1.7 times the height, about 61 for 36, the icon stands out of the bar and straddles its
    // left end; the words then get 20 less width.
    piece.icon(*track, size.height * 1.7f, {-size.width / 2, 0});
    piece.caption(*track, {"number", size.height * 0.66f, size.width - (piece.fields.has("icon") ? 40 : 20)});
    return track;
}

Own<Node> badgePiece(const Piece& piece) {
    const Size size = piece.size({40, 40});
    auto badge = stretchedTo(piece.common("badge"), size, Stretch::Across);
    piece.caption(*badge, {"number", size.height * 0.58f, size.width - 12});
    return badge;
}

Own<Node> plateWith(const Piece& piece, std::string_view icon) {
    const Size size = piece.size({200, 44});
    auto plate = stretchedTo(piece.common("track"), size, Stretch::Across);
    // With an icon on a 200 by 44 plate, 33 of the width counts as taken: the words keep 141 and
    // move right by 16.5. The icon's middle lies 15.4 inside the left end.
    const float taken = piece.icon(*plate, size.height * 1.3f, {size.height * 0.35f - size.width / 2, 0}, icon)
                            ? size.height * 0.75f
                            : 0;
    piece.caption(*plate, {"number", size.height * 0.6f, size.width - taken - 26, {taken / 2, 0}});
    return plate;
}
// The empty fallback means no icon unless the record names one; a timer shows the clock unless the
// record names another.
Own<Node> platePiece(const Piece& piece) { return plateWith(piece, ""); }
Own<Node> timerPiece(const Piece& piece) { return plateWith(piece, "clock"); }

Stretch stretchOf(const Piece& piece) { return piece.fields.flag("stretch") ? Stretch::Both : Stretch::Whole; }

Own<Node> buttonPiece(const Piece& piece) {
    // An image of the layout's own sets the default size, and this branch ends before the fill and
    // the icon are read.
    if (piece.fields.has("image")) {
        const auto frame = piece.image(piece.fields.path("image"));
        auto button = pressable(frame, piece.size(frame->size), stretchOf(piece));
        piece.caption(*button, {"heading", 0, button->size().width - 20});
        return button;
    }
    const Size size = piece.size({280, 84});
    const std::string fill = piece.fields.text("fill", "green");
    const auto frame = size.height < 72 ? piece.common("button_" + fill)
                                        : piece.image("commonButtons/btn_images_v2/common_btn_" + fill + ".png");
    auto button = pressable(frame, size, Stretch::Across);
    // At 280 by 84 the parts are lifted by 4.2 and the icon's side is 50.4. The words then have
    // 280 - 50.4 - 42 = 187.6 of width and move right by 25.2, half of the icon's side.
    const float lift = size.height * 0.05f, side = size.height * 0.6f;
    const float taken = piece.icon(*button, side, {size.height * 0.56f - size.width / 2, lift}) ? side : 0;
    piece.caption(*button, {.style = fill,
                            .size = size.height * 0.46f,
                            .width = size.width - taken - size.height * 0.5f,
                            .offset = {taken / 2, lift},
                            .height = size.height * 0.68f});
    return button;
}

Own<Node> roundPiece(const Piece& piece) {
    return roundButton(piece, piece.fields.text("sign", "close"), piece.size({64, 64}));
}

Own<Node> areaPiece(const Piece& piece) {
    auto area = pressable(piece.image("commonpics/kong.png"), piece.size({100, 100}), Stretch::Whole);
    area->setPressedScale(1);
    return area;
}

Own<Node> imagePiece(const Piece& piece) {
    const auto frame = piece.image(piece.fields.path("image"));
    if (piece.fields.flag("stretch")) return stretchedTo(frame, piece.size(frame->size));
    auto sprite = std::make_unique<Sprite>(frame);
    sprite->setSize(piece.size(frame->size));
    return sprite;
}

Own<Node> textPiece(const Piece& piece) {
    Fields& fields = piece.fields;
    auto label = makeStyledLabel(fields, fields.text("style", "body"), fields.number("font_size"));
    setLabelWords(*label, fields, "text");
    if (const auto width = fields.numberIfAny("wrap")) label->setBox({*width, 0});
    if (const auto width = fields.numberIfAny("fit")) keepLabelWithin(*label, *width);
    const std::string align = fields.text("align", "center");
    if (align == "left" || align == "right") {
        label->setAlign(align == "left" ? Align::Left : Align::Right);
        // The anchor goes to the aligned edge, so the layout's position marks where left-aligned
        // words start, however long they are. makeKitPiece leaves a label's anchor alone for this.
        label->setAnchor({align == "left" ? 0.f : 1.f, 0.5f});
    } else if (align != "center") {
        fields.place().fault("align should be left, center or right");
    }
    return label;
}

Own<Node> spinePiece(const Piece& piece) {
    Fields& fields = piece.fields;
    std::string path = fields.has("skeleton") ? fields.path("skeleton") : "glow";
    if (path.find('/') == std::string::npos) path = "kit/spines/" + path + "/spine";
    const std::string animation = fields.text("animation", "animation");
    const bool loop = fields.flag("loop", true);
    const Value& slots = fields.record("slots");
    auto skeleton = app().files().exists(path + ".json") ? Skeleton::create(path) : nullptr;
    // An empty node takes the skeleton's place, so the record's position and children still have
    // something to hang on.
    if (!skeleton) {
        fields.place().fault("no skeleton \"{}\"", path);
        return Node::create();
    }
    if (!animation.empty() && !skeleton->play(animation, loop))
        fields.place().fault("{} has no animation \"{}\"", path, animation);
    for (const auto& [name, at] : slots.fields()) {
        if (Node* slot = skeleton->slotNode(name))
            slot->setPosition(Fields(slots, fields.place()).point(name));
        else
            fields.place().fault("{} has no slot \"{}\"", path, name);
    }
    return skeleton;
}

struct PieceType {
    std::string_view type;
    Own<Node> (*make)(const Piece& piece);
};
// A new piece needs its function above and a row here; the type is compared as written, upper and
// lower case included.
constexpr PieceType kPieceTypes[] = {
    {"Window", windowPiece}, {"Backdrop", backdropPiece}, {"Title", titlePiece},   {"Panel", panelPiece},
    {"Row", rowPiece},       {"Cell", cellPiece},         {"Bubble", bubblePiece}, {"Tab", tabPiece},
    {"Bar", barPiece},       {"Badge", badgePiece},       {"Plate", platePiece},   {"Timer", timerPiece},
    {"Button", buttonPiece}, {"Round", roundPiece},       {"Area", areaPiece},     {"Image", imagePiece},
    {"Text", textPiece},     {"Spine", spinePiece},
};

}

Own<Node> makeKitPiece(Fields& fields, std::string_view family) {
    const std::string_view name = fields.any("type").text();
    const PieceType* type = std::ranges::find(kPieceTypes, name, &PieceType::type);
    // No fault here: nullptr tells the Builder that the type is not one of the kit's, and it makes
    // a layout node instead.
    if (type == std::end(kPieceTypes)) return nullptr;
    auto made = type->make(Piece(fields, family));
    if (!dynamic_cast<Label*>(made.get())) made->setAnchor(kPieceMiddle);
    return made;
}

}
