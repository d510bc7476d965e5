// The packing tool as a whole: it runs over a small tree of packages, again and again.

#include "engine/base/Value.h"
#include "engine/storage/Digest.h"
#include "engine/storage/WholeFile.h"
#include "tests/client/Controllers/Download/PackedResources.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// One tree is packed three times: new, unchanged, and with one file changed. The steps build on
// each other, because the tool compares with what it left in the folders before.
TEST(Packres, OffersWholePackagesAndWhatChanged) {
    PackedResources res;
    res.write("shop/ui/shop.json", "[1]");
    res.write("shop/ui/offer.json", "[1]");
    res.write("shop/textures/main/box.svg", "<svg/>");
    res.write("theme_resource/theme311/ui/reels.json", "[]");
    res.write("commontips/exit/ui/exit.json", "[]");
    res.write("commontips/exit/package.json", R"({"type": "single", "install": false, "force": true})");
    res.write("shop_german/ui/shop.json", "[2]");
    ASSERT_EQ(res.pack(), "");
    const Value first = res.catalogue()["system"]["shop"];
    EXPECT_EQ(first["version"], 2);
    // The svg source is not in the zip. Two markers are, one named by the version and one by the
    // id, so that an unpacked folder tells both.
    EXPECT_THAT(res.zip("HotUpdate/shop", first),
                UnorderedElementsAre("ui/shop.json", "ui/offer.json", "z_version/2.version",
                                     "z_version/" + first["latest_version"].asText() + ".version"));
    EXPECT_TRUE(res.catalogue()["theme"].contains("311"));
    const Value exit = res.catalogue()["single"]["exit"];
    // The type in package.json changes where the catalogue lists the package, so unzip_dir must
    // say where its files really belong.
    EXPECT_EQ(exit["unzip_dir"][1], "commontips/exit");
    EXPECT_TRUE(exit.has("force"));
    EXPECT_EQ(res.catalogue("German")["system"]["shop_german"]["language"], "German");
    EXPECT_FALSE(res.catalogue()["system"].contains("shop_german"));

    // The key 400 is the versionCode from config.plist.
    const Value installed = json::parse(res.read("built/config/res_version.json"))["400"];
    // Four packages were written, shop, theme311, exit and shop_german; exit has "install": false,
    // which leaves 3.
    EXPECT_EQ(installed.size(), 3u) << "all but the one that says otherwise";

    ASSERT_EQ(res.pack(), "");
    // Compares the whole entry, so neither the version nor the id may move without a change in the
    // files.
    EXPECT_EQ(res.catalogue()["system"]["shop"], first) << "nothing has changed";

    res.write("shop/ui/offer.json", "[2]");
    ASSERT_EQ(res.pack(), "");
    const Value second = res.catalogue()["system"]["shop"];
    // The first build's id is the key under which the second build offers its difference, and also
    // part of that zip's name.
    const std::string id = first["latest_version"].asText();
    EXPECT_EQ(second["version"], 3);
    EXPECT_GT(second["old_versions"][id].asInt(), 0);
    EXPECT_EQ(second["pkg_versions"], second["old_versions"]);
    // The difference from the first build holds the changed file and the new markers; shop.json is
    // the same and is left out.
    EXPECT_THAT(res.zip("HotUpdate/shop_" + id, second),
                UnorderedElementsAre("ui/offer.json", "z_version/3.version",
                                     "z_version/" + second["latest_version"].asText() + ".version"));
    // One digest file serves both zips of a build. Each has a line with the sum, two blanks and
    // the file name without its folder.
    const std::string digest = res.read(PackedResources::fileName("server/HotUpdate/shop", second) + ".md5");
    for (const std::string& name : {std::string("shop"), "shop_" + id}) {
        const std::string zip = PackedResources::fileName(name, second) + ".zip";
        EXPECT_NE(digest.find(md5Of(res.read("server/HotUpdate/" + zip)) + "  " + zip + "\n"), digest.npos) << zip;
    }
}

// Six builds of shop are made. The last one offers differences from the four before it, so five
// builds are kept and the very first loses its zip and its digest.
TEST(Packres, ForgetsWhatIsLongGone) {
    PackedResources res;
    std::vector<std::string> builds;
    for (int i = 0; i < 6; ++i) {
        res.write("shop/ui/shop.json", std::to_string(i));
        // This package never changes, so its single build is as old as the first one of shop. It
        // must survive, because the catalogue still points to it.
        res.write("shop_german/ui/shop.json", "the same");
        ASSERT_EQ(res.pack(), "");
        builds.push_back(PackedResources::fileName("server/HotUpdate/shop", res.catalogue()["system"]["shop"]));
    }
    EXPECT_EQ(res.catalogue()["system"]["shop"]["old_versions"].size(), 4u);
    EXPECT_EQ(res.read(builds[0] + ".md5") + res.read(builds[0] + ".zip"), "");
    for (const std::string& kept : {builds[1], builds[5]}) EXPECT_NE(res.read(kept + ".zip"), "") << kept;
    EXPECT_NE(res.read(PackedResources::fileName("server/HotUpdate/shop_german",
                                                 res.catalogue("German")["system"]["shop_german"]) +
                       ".zip"),
              "");
}

// Each tree has one fault. Two packages must neither lie in one another nor end up under one name,
// as a/ and b/a/ would. A misspelt setting such as instal is refused, since ignoring it would
// silently give the package the default.
TEST(Packres, RefusesWhatWouldGetInEachOthersWay) {
    const struct {
        std::vector<std::pair<const char*, const char*>> files;
        const char* fault;
    } cases[] = {
        {{{"a/x.json", "[]"}, {"a/b/package.json", "{}"}, {"a/b/y.json", "[]"}}, "a/b/: lies in a/"},
        {{{"a/x.json", "[]"}, {"b/a/package.json", "{}"}, {"b/a/y.json", "[]"}}, "under the same name"},
        {{{"a/x.json", "[]"}, {"a/package.json", R"({"type": "nonsense"})"}}, "no such type"},
        {{{"a/x.json", "[]"}, {"a/package.json", R"({"instal": false})"}}, "nothing is called instal"},
        {{{"a b/x.json", "[]"}}, "a key has letters"},
    };
    for (const auto& each : cases) {
        // A new tree for each case, so that the fault of one cannot show up in the next.
        PackedResources res;
        for (const auto& [file, text] : each.files) res.write(file, text);
        EXPECT_THAT(res.pack(), testing::HasSubstr(each.fault));
    }
}

}
}
