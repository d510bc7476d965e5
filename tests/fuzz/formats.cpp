// What packages bring, each reader with everything: property lists, bitmap fonts, skeletons, images.

#include "engine/base/PropertyList.h"
#include "engine/render/Face.h"
#include "engine/render/Image.h"
#include "engine/scene/SkeletonData.h"
#include "tests/fuzz/Fuzz.h"

using namespace ravo;

// Inputs for each reader, the images last. Those two are given with their length because they
// contain zero bytes, where a string made from a plain literal would end. The extern declaration
// in Fuzz.h is needed, as a const at this level is otherwise internal to its file.
const std::vector<std::string> seeds{
    R"(<?xml version="1.0"?><plist version="1.0"><dict><key>texture</key><string>a.png</string><key>frames</key><dict>
<key>a/1.png</key><dict><key>x</key><integer>2</integer><key>oy</key><real>-1.5</real><key>rotated</key><true/></dict>
</dict><key>l</key><array><false/><integer>3</integer></array></dict></plist>)",
    "info face=\"a b\" size=20 top=#FFEF96 bottom=#F9AE26 outlineColor=#5B1E00 outline=3\n"
    "common lineHeight=24 base=18 scaleW=64 scaleH=64 pages=1\npage id=0 file=\"f.png\"\nchars count=2\n"
    "char id=65 x=0 y=0 width=10 height=12 xoffset=1 yoffset=6 xadvance=12.5 page=0 under=20\n"
    "char id=53 x=10 y=0 width=10 height=12 xoffset=1 yoffset=6 xadvance=11 page=0\n"
    "kernings count=1\nkerning first=65 second=53 amount=-2\n",
    R"({"bones": [{"name": "root"}, {"name": "lid", "parent": "root", "at": [0, 40], "rotation": 15, "scale": [1, 1]}],
"slots": [{"name": "a", "bone": "root", "image": "a"}, {"name": "b", "bone": "lid", "color": "#ffffff80", "blend": "add"}],
"animations": {"open": {"bones": {"lid": {"rotate": [[0, 15, [0.4, 0, 0.2, 1]], [0.5, 90]], "move": [[0, 0, 40]]}},
"slots": {"a": {"image": [[0, "a"], [0.5, null]], "color": [[0, "#ff0000"]]}}, "order": [[0, ["b", "a"]]]}}})",
    {"\211PNG\015\012\032\012\000\000\000\015IHDR\000\000\000\001\000\000\000\001\010\000\000\000\000:~"
     "\233U\000\000\000\012IDATx\332c`\000\000\000\002\000\001\345'\336\374\000\000\000\000IEND\256B`\202",
     67},
    {"\377\330\377\340\000\004JF\377\300\000\013\010\000\001\000\001\001\001\021\000\377\331", 23},
};

struct Page : Texture {
    Page() { width = height = 64; }
};

/// A reader gives something, or says in one line why not.
static void check(bool given, const std::string& fault) {
    // A result that comes with a fault ends the run just as a missing result without one does.
    if (given != fault.empty() || fault.find('\n') != std::string::npos) std::abort();
}

static void paint(Face& font) {
    // The closing zero of the literal is part of this loop too, so glyph() is also asked for 0.
    for (const char32_t letter : U"A5") {
        const uint32_t glyph = font.glyph(letter);
        if (!glyph) continue;
        for (const float outline : {0.f, 2.f}) font.draw(glyph, {.size = 30, .shift = 0.5f, .outline = outline});
    }
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::string_view bytes(reinterpret_cast<const char*>(data), size);
    // Made once and shared by all rounds; 64 by 64 agrees with scaleW and scaleH in the font seed.
    static const auto page = std::make_shared<const Image>(Image{64, 64, std::vector<uint8_t>(64 * 64 * 4, 200), {}});
    static const Value atlas = Value::map({{"a", Value::list({0, 0, 64, 64})}});

    std::string fault;
    check(!plist::parse(bytes, &fault).isNone(), fault);

    // Cleared before the next reader: a message left from the last one would make check() abort on
    // a good result.
    fault.clear();
    const auto font = openBitmapFont(
        std::string(bytes), [](const std::string&) { return page; }, fault);
    check(font != nullptr, fault);
    if (font) paint(*font);

    fault.clear();
    const auto skeleton = SkeletonData::read(json::parse(bytes), atlas, std::make_shared<Page>(), fault);
    check(skeleton != nullptr, fault);
    // 0.25 lies between the keys at 0 and 0.5 of the seed's rotation, so values between keys are
    // worked out too.
    for (size_t i = 0; skeleton && i < skeleton->animations.size(); ++i)
        for (const auto& track : skeleton->animations[i].tracks) track.at(0.25f);

    const Image image = decodeImage(bytes);
    // A pixel has 4 bytes. The cast makes the product a size_t, as an int could overflow, and the
    // width is tested because an image of 0 by 0 without pixels would pass the size check.
    check(image.pixels.size() == size_t(image.width) * image.height * 4 && image.width > 0, image.error);
    return 0;
}
