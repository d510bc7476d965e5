#include "src/Hosts/Activity/Poster.h"

#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Controllers/Lobby/ThemeIcon.h"
#include "src/UI/CreatorUI/KitText.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>

namespace ravo::poster {

namespace {

constexpr Color rgb(uint32_t hex) {
    return {static_cast<uint8_t>(hex >> 16), static_cast<uint8_t>(hex >> 8), static_cast<uint8_t>(hex), 255};
}

// The first row doubles as the fallback for unknown names, so its place matters.
constexpr Palette kPalettes[] = {
    {"purple", rgb(0x280850), rgb(0x7c28c8), rgb(0xdc8cff)}, {"red", rgb(0x4a0612), rgb(0xd01c32), rgb(0xff8a6a)},
    {"orange", rgb(0x66200a), rgb(0xf0701a), rgb(0xffc864)}, {"gold", rgb(0x5a3404), rgb(0xb06c0c), rgb(0xffec96)},
    {"green", rgb(0x063818), rgb(0x1ea03c), rgb(0xaaf06e)},  {"teal", rgb(0x04343e), rgb(0x0ea0a8), rgb(0x82f0e0)},
    {"ice", rgb(0x1c4478), rgb(0x5ab0e8), rgb(0xe0f6ff)},    {"blue", rgb(0x08205c), rgb(0x1f66e0), rgb(0x7cc8ff)},
    {"night", rgb(0x080828), rgb(0x282a80), rgb(0x7a78f0)},  {"pink", rgb(0x5c0a40), rgb(0xe83c96), rgb(0xffb4dc)},
    {"brown", rgb(0x2c1408), rgb(0x8a4a20), rgb(0xe6aa64)},  {"black", rgb(0x08060c), rgb(0x2c2636), rgb(0xd8b45a)}};

constexpr float kSecondsOfATurn = 90;

std::string imageFile(const std::string& name) { return "poster/nopack/" + name + ".png"; }

Node& addPicture(Node& parent, const std::string& name, float width, Vec2 at, Color tint = rgb(0xffffff)) {
    Own<Sprite> picture = Sprite::create(imageFile(name));
    // An empty node stands in for a missing picture, so that callers can chain run() without a
    // check.
    if (!picture) return *parent.addChild(Node::create());
    picture->setScale(width / picture->size().width);
    picture->setPosition(at);
    picture->setColor(tint);
    return *parent.addChild(std::move(picture));
}

std::string motifFile(std::string_view motif) {
    return fmt::format("motif_{}", motif == "slot" ? std::string_view("sevens") : motif);
}

/// Breaks at the space, or behind the hyphen, that is nearest to the middle.
std::string onTwoLines(std::string text) {
    constexpr std::string_view kBreaks = " -";
    // Twice the distance from the middle, which avoids halves. "BIG WIN SALE" has 12 letters and
    // spaces at 3 and 7: 6 against 2, so it breaks at 7 into "BIG WIN" and "SALE". On a tie the
    // earlier place stays.
    const auto fromMiddle = [&](size_t place) { return std::abs(2 * static_cast<int>(place) - std::ssize(text)); };
    size_t best = text.find_first_of(kBreaks);
    for (size_t place = best; place != text.npos; place = text.find_first_of(kBreaks, place + 1))
        if (fromMiddle(place) < fromMiddle(best)) best = place;
    if (best == text.npos) return text;
    // A space gives way to the line break, but a hyphen must stay visible at the end of the first
    // line.
    return text[best] == ' ' ? text.replace(best, 1, "\n") : text.insert(best + 1, "\n");
}

}

const Palette& palette(std::string_view name) {
    const Palette* found = std::ranges::find(kPalettes, name, &Palette::name);
    return found == std::end(kPalettes) ? kPalettes[0] : *found;
}

Own<Node> makeBackdrop(const ActivityLook& look, Size size, Vec2 focus) {
    const Palette& colors = palette(look.palette);
    auto backdrop = std::make_unique<ClipNode>();
    backdrop->setSize(size);
    backdrop->setAnchor({0.5f, 0.5f});
    backdrop->addChild(std::make_unique<ColorLayer>(colors.dark, size));

    const float reach = std::max(size.width, size.height);
    // Children are placed from the corner of the clip node, while the focus counts from its
    // middle.
    const Vec2 bright = size.center() + focus;
    addPicture(*backdrop, "glow", reach * 2.1f, bright, colors.main);
    // Only the rays follow the focus and turn, 4 degrees a second. A square picture 1.5 times the
    // longer side still covers the corners at any angle while the focus is in the middle, since a
    // square's diagonal is about 1.42 sides.
    if (look.backdrop == "rays")
        addPicture(*backdrop, "rays", reach * 1.5f, bright, colors.light)
            .run(action::forever(action::rotateBy(kSecondsOfATurn, 360)));
    else
        addPicture(*backdrop, look.backdrop, reach, size.center(), colors.light);
    return backdrop;
}

std::string motifImage(const ActivityLook& look) { return imageFile(motifFile(look.motif)); }

Own<Node> makeMotif(const ActivityLook& look, float side, std::optional<int> themeId) {
    auto motif = Node::create();
    addPicture(*motif, "glow", side * 1.35f, {}, palette(look.palette).light);
    // The glow is already in place behind the theme's icon. Without a theme id, or when the icon
    // can't be set, the drawn motif below takes over.
    if (look.motif == "slot" && themeId &&
        libUI::updateThemeIconByType({.node = motif.get(), .themeId = *themeId, .withName = true, .box = {side, side}}))
        return motif;

    addPicture(*motif, motifFile(look.motif), side * 0.9f, {0, side * 0.06f})
        .run(action::forever(
            action::sequence(action::moveBy(1.6f, {0, side * 0.02f}), action::moveBy(1.6f, {0, -side * 0.02f}))));
    addPicture(*motif, "heap", side * 1.1f, {0, -side * 0.36f});
    if (!look.accent.empty()) addPicture(*motif, motifFile(look.accent), side * 0.42f, {side * 0.34f, -side * 0.18f});
    return motif;
}

std::string inCapitals(std::string_view title) {
    std::string capitals(title);
    bool isAccented = false;  // the second byte of a letter like "ü"
    for (char& letter : capitals) {
        const auto byte = static_cast<unsigned char>(letter);
        // In UTF-8 "ü" is C3 BC and "Ü" is C3 9C, so the same step of 32 serves both ranges. B7 is
        // the division sign, and BF is "ÿ", whose capital has another first byte; both stay as
        // they are.
        if (isAccented ? byte >= 0xA0 && byte < 0xBF && byte != 0xB7 : byte >= 'a' && byte <= 'z') letter -= 'a' - 'A';
        isAccented = byte == 0xC3;
    }
    return capitals;
}

Own<Node> makeTitle(std::string_view title, Size box) {
    auto holder = Node::create();
    Label& label = *holder->addChild(makeStyledLabel("title", 64));
    label.setName("label");
    // Measuring sets the label's text, so the last call must be for the text that is to stay.
    const auto scaleFor = [&](const std::string& text) {
        label.setText(text);
        const Size size = label.size();
        return std::min({1.f, box.width / std::max(size.width, 1.f), box.height / std::max(size.height, 1.f)});
    };
    const std::string capitals = inCapitals(title);
    const std::string broken = onTwoLines(capitals);
    const float onOneLine = scaleFor(capitals);
    // In a box of 400 x 100, one line of 800 x 60 needs 0.5 and two lines of 420 x 120 need 0.83,
    // so two lines win. On a tie the title stays on one line. The scale never exceeds 1.
    label.setScale(scaleFor(scaleFor(broken) > onOneLine ? broken : capitals));
    return holder;
}

}
