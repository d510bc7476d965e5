// The checker of the build runs over a small tree of packages.

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "tests/engine/storage/TempFolder.h"

namespace ravo {
namespace {

// Tests write files below `res`, then let run() start the real checker as a process of its own
// over that folder. What they compare is its printed text and its exit status, so nothing of the
// checker is linked or called here.
struct CheckresTest : testing::Test {
    void write(const std::string& file, const std::string& text) {
        const std::filesystem::path path = res / file;
        // A file stream doesn't create folders and would fail without a word, so the parents of a
        // path such as shop/src/LanguageConfig are made first.
        std::filesystem::create_directories(path.parent_path());
        // The unnamed stream closes at the end of this statement, so the text is on disk before
        // run() starts another process to read it.
        std::ofstream(path) << text;
    }
    /// Its lines, and last "ok" or "failed".
    std::vector<std::string> run() const {
        // /proc/self/exe is Linux's link to the running binary. The tool is looked for beside the
        // test program, whatever the working directory is.
        const auto tool = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "checkres";
        // `2>&1` brings error output into the same pipe, so a test that expects only "ok" also
        // proves that nothing went there. The two echoes turn the exit status into the last line.
        const std::string command =
            "'" + tool.string() + "' " + res.path() + " " + res.path() + " 2>&1 && echo ok || echo failed";
        std::vector<std::string> lines;
        std::string line;
        FILE* output = ::popen(command.c_str(), "r");
        // `c` is an int so that EOF differs from each byte a character can hold. A line counts
        // only once its newline comes; echo ends with one, so the verdict is not lost.
        for (int c; (c = std::fgetc(output)) != EOF;)
            if (c != '\n')
                line += static_cast<char>(c);
            else
                lines.push_back(std::exchange(line, {}));
        ::pclose(output);
        return lines;
    }
    // It is handed to the checker for both of its arguments, and the paths in the expected lines
    // are relative to it.
    TempFolder res;
};

// The root runs a clip, and "%s" is the name of its only child. That name alone decides whether
// the clip finds the "icon" it moves.
constexpr const char* kLayout = R"([{"name": "shop", "plist": [], "buttonList": [], "controllerList": []},
    {"type": "RVNode", "name": "root", "children": [{"type": "RVNode", "name": "%s"}], "controllerList": [
        {"name": "UI/CreatorUI/Animation", "config": {"clipList": ["shop/clips/pop"], "defaultClip": "shop/clips/pop"}}]}])";
// The path "icon" counts from the node that has the Animation, so in the layout above it means
// root/icon.
constexpr const char* kClip =
    R"({"__type__": "Clip", "_name": "pop", "_duration": 1, "sample": 60, "speed": 1, "wrapMode": 1,
    "curveData": {"paths": {"icon": {"props": {"angle": [{"frame": 0, "value": 5}]}}}}, "events": []})";

// The position found in one copy of the template holds for the other, as both have the same text.
// `child` goes in as it is, so it must need no JSON escapes.
std::string layout(const std::string& child) {
    return std::string(kLayout).replace(std::string(kLayout).find("%s"), 2, child);
}

// The three parts agree on one node: the layout names it, the clip moves it and the German
// settings address it as root/icon.
TEST_F(CheckresTest, PassesWhatTheClientReadsWithoutAWord) {
    write("shop/ui/shop.json", layout("icon"));
    write("shop/clips/pop.json", kClip);
    write("shop/src/LanguageConfig/shop.json", R"({"root/icon": {"German": {"pos_x": 5}}})");
    // Neither shop/ui/gone nor the sound is written by this test. Names that are in order and
    // inside the package pass without a file behind them.
    write("shop/All_Res_Config.json",
          R"({"code": ["shop/All_Res_Config", "shop/ui/gone"], "sound": ["shop/sounds/a.mp3"]})");
    EXPECT_THAT(run(), testing::ElementsAre("ok"));
}

// Only the clip is without fault here. The "ikon" of the layout shows up as a clip that moves a
// node which is not there.
TEST_F(CheckresTest, TellsEachFaultInOneLine) {
    write("shop/ui/shop.json", layout("ikon"));
    write("shop/clips/pop.json", kClip);
    write("shop/src/LanguageConfig/shop.json", R"({"root": {"german": {}, "German": {"posx": 5}}, "root/gone": {}})");
    // "other/c" also breaks the alphabetical order after "shop/a", yet one line is expected for
    // it: the one about the package.
    write("shop/All_Res_Config.json", R"({"code": ["shop/b", "shop/a", "other/c"], "songs": []})");
    write("shop/other.json", "{");
    // ElementsAre fixes the order as well as the text: the lines come sorted by path, from
    // All_Res_Config to ui. Where only the start or a part is matched, the rest of the wording is
    // left open.
    EXPECT_THAT(run(), testing::ElementsAre(
                           "shop/All_Res_Config: code: \"shop/a\" should stand before \"shop/b\"",
                           "shop/All_Res_Config: code: \"other/c\" lies outside the package",
                           "shop/All_Res_Config: unknown field \"songs\"", testing::StartsWith("shop/other: line 1"),
                           "shop/src/LanguageConfig/shop: root: unknown field \"german\"",
                           "shop/src/LanguageConfig/shop: \"root/gone\" is no node of shop/ui/shop",
                           testing::AllOf(testing::StartsWith("shop/src/LanguageConfig/shop.json: language German"),
                                          testing::HasSubstr("root: unknown field \"posx\"")),
                           "shop/ui/shop: root: shop/clips/pop moves \"icon\", which is not there", "failed"));
}

// English names "count" in `takes` to put it before the place, while the Chinese text takes place
// and count in the order of `values`. A per cent sign as in "50% off" is no placeholder. German
// may lack keys that English has, and Chinese may have one more.
TEST_F(CheckresTest, PassesLanguagesThatOrderAndBreakATextInTheirOwnWay) {
    write("language_english/src/English/Shop_English_Language.json", R"({
        "task": {"values": ["place", "count"], "pieces": [{"text": "Bet %d times", "takes": ["count"]}, "in %s"]},
        "sale": "50% off", "rule1": "Buy"})");
    write("language_chinese/src/Chinese/Shop_Chinese_Language.json",
          R"({"task": ["在%s下注%d次"], "sale": "折扣50%", "rule1": "購買", "chinese_only": "好"})");
    write("language_german/src/German/Shop_German_Language.json", R"({"sale": "Rabatt"})");
    write("language_english/src/English/Bank_English_Language.json", R"({"title": "BANK"})");
    // "SHOP.rule" is only the start of a key, which rule1 satisfies. The capitals of SHOP.OPENED,
    // the file name and the key inside the comment have no text either, and give no line.
    write("shop/src/Shop.cpp",
          R"(show("BANK.title", "SHOP.rule" + number, "SHOP.OPENED", "README.md");  // "SHOP.old")");
    EXPECT_THAT(run(), testing::ElementsAre("ok"));
}

TEST_F(CheckresTest, NamesTheFileAndKeyOfEachFaultInAStringTable) {
    write("language_english/src/English/Shop_English_Language.json", R"({
        "lost": "%s of %s", "kind": "%d", "shape": ["a"], "lines": {"lines": {"1": ["a"]}}, "english_only": "a"})");
    write("language_chinese/src/Chinese/Shop_Chinese_Language.json", R"({
        "lost": "共%s", "kind": "%s", "shape": "a", "lines": {"lines": {"2": ["a"]}},
        "odd": {"rows": []}, "twice": "a", "twice": "b", "glyph": "\ud840\udc00",
        "beyond": {"values": ["coins"], "pieces": [{"text": "%s", "takes": ["spins"]}]}})");
    // "twice" is defined in the Chinese table alone, so a use in the source is reported against
    // English. The label in card.json shows that keys in data files are looked up too.
    write("shop/src/Shop.cpp", R"(show("SHOP.twice");)");
    write("shop/card.json", R"({"label": "BANK.title"})");
    const std::string chinese = "language_chinese/src/Chinese/Shop_Chinese_Language: ";
    // The order of these lines is left open, but their number is not: one line more or less fails
    // the test.
    EXPECT_THAT(run(), testing::UnorderedElementsAre(
                           chinese + "lost: uses the values 1 as %s; English uses 1 as %s, 2 as %s",
                           chinese + "kind: uses the values 1 as %s; English uses 1 as %d",
                           chinese + "shape: has another shape than in English",
                           chinese + "lines: has another shape than in English",
                           chinese + "english_only: is missing; English has it", chinese + "odd: unknown shape",
                           chinese + "twice: is defined twice", chinese + "glyph: no font has U+20000",
                           chinese + "beyond: takes \"spins\", which is not among its values",
                           "shop/src/Shop.cpp: SHOP.twice: has no English text",
                           "shop/card.json: BANK.title: has no English text", "failed"));
}

}
}
