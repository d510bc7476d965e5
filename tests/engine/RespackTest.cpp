// The resource build as a whole: the tool runs over a small tree of packages.

#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <pugixml.hpp>
#include <sstream>

namespace fs = std::filesystem;

namespace {

// The canvas is 20x10 but the red rectangle covers just x 4 to 14 and y 0 to 8, so trimming has
// something to cut. The expected frame numbers below follow from this: 10x8 is left, its middle at
// (9, 4) against the canvas middle at (10, 5).
const char* const kSquare =
    R"(<svg xmlns="http://www.w3.org/2000/svg" width="20" height="10"><rect x="4" width="10" height="8" fill="red"/></svg>)";

// Each test gets a fresh folder: sources go under "res", while the outputs and the cache lie
// beside it, so a test can build the same sources into several targets.
struct RespackTest : testing::Test {
    RespackTest() {
        // mkdtemp replaces the six X in place, so it needs a writable string that ends in them.
        std::string name = testing::TempDir() + "respackXXXXXX";
        root = ::mkdtemp(name.data());
        fs::create_directories(root / "res");
    }
    ~RespackTest() override { fs::remove_all(root); }

    // Writing a file again replaces its whole text. The stream is a temporary, closed at the end
    // of the statement, so a run that follows finds everything on disk.
    void write(const std::string& file, const std::string& text) {
        fs::create_directories((root / "res" / file).parent_path());
        std::ofstream(root / "res" / file) << text;
    }
    // A file that cannot be opened reads as empty text, so comparing two reads does not by itself
    // show that the files exist.
    std::string read(const std::string& file, const std::string& target = "out") const {
        std::stringstream text;
        text << std::ifstream(root / target / file).rdbuf();
        return text.str();
    }
    bool run(const std::string& target = "out", const std::string& cache = "") const {
        // The tool is expected in the same folder as the test program, whatever the working
        // directory is.
        const fs::path tool = fs::read_symlink("/proc/self/exe").parent_path() / "respack";
        std::string command = tool.string() + " " + (root / "res").string() + " " + (root / target).string();
        // The cache is the fourth argument; the quoted empty text holds the third place, which
        // would otherwise be taken by the cache path.
        if (!cache.empty()) command += " '' " + (root / cache).string();
        return std::system((command + " >/dev/null 2>&1").c_str()) == 0;
    }
    /// Each frame's values in the order "x y w h ox oy fw fh", by its name.
    std::map<std::string, std::map<std::string, double>> frames(const std::string& sheet) const {
        pugi::xml_document document;
        document.load_file((root / "out" / (sheet + ".plist")).c_str());
        std::map<std::string, std::map<std::string, double>> result;
        // A key and its value are siblings in a plist, hence the steps to the next sibling.
        // Whitespace between elements is dropped by pugixml's default parsing, so that sibling is
        // the element itself. Keys whose value holds no keys add nothing, and a sheet that cannot
        // be loaded gives an empty map.
        for (const auto& name : document.select_nodes("/plist/dict/dict/key"))
            for (const auto& key : name.node().next_sibling().children("key"))
                result[name.node().text().get()][key.text().get()] = key.next_sibling().text().as_double();
        return result;
    }

    fs::path root;
};

}

TEST_F(RespackTest, AnotherBuildTakesUnchangedDrawingsFromTheCache) {
    write("shop/same.svg", kSquare);
    write("shop/edited.svg", kSquare);
    ASSERT_TRUE(run("first", "cache"));
    // Overwriting what the first run stored makes the cache visible: an output that reads "kept"
    // was copied from there and not drawn.
    for (const auto& entry : fs::directory_iterator(root / "cache")) std::ofstream(entry.path()) << "kept";

    // The added newline changes the bytes of the source but not the picture. The second build must
    // therefore miss the cache and still arrive at the same image as the first.
    write("shop/edited.svg", std::string(kSquare) + "\n");
    ASSERT_TRUE(run("second", "cache"));
    EXPECT_EQ(read("shop/same.png", "second"), "kept");
    EXPECT_EQ(read("shop/edited.png", "second"), read("shop/edited.png", "first"));
}

TEST_F(RespackTest, DrawnAndNamedImagesOfALayoutAreAllThere) {
    write("shop/textures/main/box.svg", kSquare);
    write("shop/textures/main/v/box.svg", kSquare);
    write("shop/textures/main/word.svg", kSquare);
    // The layout names one image that is drawn (word), two that are not (bar, go), a sheet with no
    // image in it (empty) and one path that climbs out of the resources.
    write("shop/ui/shop.json", R"([{"name": "shop", "plist": ["shop/textures/main.plist", "shop/textures/empty.plist"]},
        {"type": "RVNode", "name": "root", "children": [
            {"type": "RVSprite", "name": "word", "frame": "shop/textures/main/word.png", "content_size": {"width": 20, "height": 10}},
            {"type": "RVScale9Sprite", "frame": "shop/textures/main/bar.png", "content_size": {"width": 300, "height": 40},
             "cap_insets": {"x": 12, "y": 0, "width": 6, "height": 40}},
            {"type": "RVButton", "texture_normal": "other/nopack/go.png", "content_size": {"width": 70, "height": 50}},
            {"type": "RVSprite", "texture": "../../outside.png", "content_size": {"width": 9, "height": 9}}]}])");
    // Paths here are relative to the package. German has its own image, which nobody drew;
    // Japanese has no entry and so depends on the default.
    write("shop/src/LanguageConfig/shop.json",
          R"({"root/word": {"English": {"path": "textures/main/word.png", "plist": "textures/main.plist"},
        "German": {"path": "textures/main/wort.png", "plist": "textures/main.plist"},
        "default": {"path": "textures/main/word.png", "plist": "textures/main.plist"}}})");
    // The bad name fails the run as a whole, yet the checks below expect the rest of the output to
    // be there.
    EXPECT_FALSE(run()) << "a name that leads out of the resources is a fault";

    const auto main = frames("shop/textures/main");
    // The four are both boxes, word and the undrawn bar. The German image belongs to a sheet of
    // its own package.
    ASSERT_EQ(main.size(), 4u);
    const std::map<std::string, double> box = main.at("shop/textures/main/v/box.png");
    EXPECT_EQ(box.at("w"), 10);
    EXPECT_EQ(box.at("h"), 8);
    // The offset runs from the canvas middle to the middle of what is left, with y pointing up: 9
    // - 10 = -1 and 5 - 4 = 1.
    EXPECT_EQ(box.at("ox"), -1);
    EXPECT_EQ(box.at("oy"), 1);
    EXPECT_EQ(box.at("fw"), 20);
    // The comparison includes x and y, so both names must point at the same pixels of the sheet.
    EXPECT_EQ(box, main.at("shop/textures/main/box.png")) << "equal images share their place";
    // The layout stretches the image to 300, but 12 + 6 + 12 = 30 is enough for two borders and
    // the middle.
    EXPECT_EQ(main.at("shop/textures/main/bar.png").at("w"), 30) << "a stretched image is its border and middle wide";
    EXPECT_TRUE(fs::exists(root / "out/shop/textures/empty.plist"));
    EXPECT_TRUE(fs::exists(root / "out/other/nopack/go.png"));
    EXPECT_TRUE(frames("shop_japanese/textures/main").contains("shop_japanese/textures/main/word.png"));
    // Each undrawn image is listed with the size it was given: bar 30x40 after its cap insets, go
    // 70x50 straight from the layout. The drawn word is absent.
    EXPECT_EQ(
        read("undrawn.txt"),
        "other/nopack/go.png 70x50\nshop/textures/main/bar.png 30x40\nshop_german/textures/main/wort.png 20x10\n");
}

TEST_F(RespackTest, SheetsMayHaveOtherNamesThanTheirFolders) {
    write("a/textures/icons/x.svg", kSquare);
    // The sheet takes its name from the place of this file and its images from the folders listed
    // in it; the frames keep the paths of their sources.
    write("a/packs/theme.sheet.json", R"(["a/textures/icons"])");
    write("a/textures/single/y.svg", kSquare);
    write("a/textures/single.sheet.json", "[]");
    write("a/textures/titles/z.svg", kSquare);
    // No sheet file mentions the titles folder. The plist named in the language configuration
    // decides where its images go.
    write("a/src/LanguageConfig/pop.json",
          R"({"title": {"English": {"path": "textures/titles/z.png", "plist": "packs/titles.plist"}}})");
    ASSERT_TRUE(run());
    EXPECT_TRUE(frames("a/packs/theme").contains("a/textures/icons/x.png"));
    EXPECT_TRUE(fs::exists(root / "out/a/textures/single/y.png")) << "a sheet of nothing leaves single files";
    EXPECT_TRUE(frames("a/packs/titles").contains("a/textures/titles/z.png"));
}

TEST_F(RespackTest, SkeletonPartsStayWholeAndApart) {
    write("a/spines/box/spine.json", R"({"bones": [{"name": "root"}]})");
    write("a/spines/box/lid.svg", kSquare);
    // A different colour keeps the two parts from being equal images, which could share one place.
    write("a/spines/box/chest.svg", std::string(kSquare).replace(std::string(kSquare).find("red"), 3, "tan"));
    ASSERT_TRUE(run());
    // Both parts keep the full 20x10 canvas instead of being trimmed to 10x8. The chest ends at y
    // 2 + 10 = 12 and the lid begins at 16, which leaves 4 pixels between them.
    EXPECT_EQ(read("a/spines/box/spine.atlas"), "{\n  \"chest\": [2, 2, 20, 10],\n  \"lid\": [2, 16, 20, 10]\n}\n");
    EXPECT_EQ(read("a/spines/box/spine.json"), R"({"bones": [{"name": "root"}]})");
    EXPECT_FALSE(fs::exists(root / "out/a/spines/box/lid.png"));
}

TEST_F(RespackTest, OnlyWhatChangedIsMadeAgainAndNothingOldStays) {
    write("a/textures/one/x.svg", kSquare);
    write("a/nopack/y.svg", kSquare);
    write("b/nopack/z.svg", kSquare);
    ASSERT_TRUE(run());
    ASSERT_TRUE(run("again"));
    // Two builds into different targets must give the same bytes.
    EXPECT_EQ(read("a/textures/one.png"), read("a/textures/one.png", "again"));

    // Setting the times back an hour makes a rewritten file stand out, even when the next build
    // follows within the same tick of the file clock.
    const auto old = fs::file_time_type::clock::now() - std::chrono::hours(1);
    for (const char* file : {"a/textures/one.png", "a/nopack/y.png"}) fs::last_write_time(root / "out" / file, old);
    write("a/nopack/y.svg", std::string(kSquare).replace(std::string(kSquare).find("red"), 3, "tan"));
    fs::remove(root / "res/b/nopack/z.svg");
    ASSERT_TRUE(run());
    EXPECT_EQ(fs::last_write_time(root / "out/a/textures/one.png"), old);
    EXPECT_NE(fs::last_write_time(root / "out/a/nopack/y.png"), old);
    EXPECT_FALSE(fs::exists(root / "out/b")) << "a package without anything in it is gone";
}

TEST_F(RespackTest, ABrokenDrawingFailsTheBuildUntilItIsMended) {
    write("a/nopack/good.svg", kSquare);
    write("a/nopack/bad.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='5'");
    EXPECT_FALSE(run());
    EXPECT_TRUE(fs::exists(root / "out/a/nopack/good.png"));
    // Nothing has changed since the last run, so this shows that a failed drawing is not taken for
    // finished work.
    EXPECT_FALSE(run());
    write("a/nopack/bad.svg", kSquare);
    EXPECT_TRUE(run());
    EXPECT_EQ(read("a/nopack/bad.png"), read("a/nopack/good.png"));
}
