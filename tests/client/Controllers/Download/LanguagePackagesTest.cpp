/*
 * Checks language packages from the choice of a language to their arrival. A small server inside
 * the test answers for any package with the same zip or its digest, so what counts is which
 * packages are asked for, not what they hold. The fixture collects the names from the event that
 * reports a finished language package, and the tests compare them with the catalogue, the
 * activities of the day and the user's settings. Catalogues and replaced objects have to be in
 * place before the downloads are loaded.
 */
#include "engine/net/HttpServer.h"
#include "src/Controllers/Download/Download.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Model/User.h"
#include "src/UI/Language/LanguageController.h"
#include "tests/client/Controllers/Download/DownloadFixture.h"
#include "tests/engine/storage/ZipMaker.h"

#include <openssl/evp.h>

#include <set>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

/// Has every package in version 12, with nothing in it but its marker.
struct AnyPackage {
    // The handler below captures this object, so it has to stay where it was built for as long as
    // the server runs.
    HttpServer http;
    std::string zip = makeZip({{"12.version", ""}}), digest;
    AnyPackage() {
        unsigned char bytes[EVP_MAX_MD_SIZE];
        unsigned int size = 0;
        EVP_Digest(zip.data(), zip.size(), bytes, &size, EVP_md5(), nullptr);
        // Two hex digits for each byte, with a leading zero where needed: the 16 bytes of an MD5
        // make 32 characters.
        for (unsigned int i = 0; i < size; ++i) digest += fmt::format("{:02x}", bytes[i]);
        http.handle("GET", "/", [this](const HttpServer::Request& request) {
            return HttpServer::Answer{.body = request.path.ends_with(".md5") ? digest : zip};
        });
    }
};

struct LanguagePackagesTest : DownloadFixture {
    AnyPackage packages;
    std::vector<std::string> arrived;

    LanguagePackagesTest() {
        // Takes the place of the address that the base fixture has set, before a test loads the
        // downloads.
        state().resourceServer = packages.http.url("/");
        EventCenter::getInstance().registerEvent(
            EVENTNAMES::SYSTEM::LANGUAGE_RES_DOWNLOAD_FINISH, "test", [this](const Value& package) {
                arrived.push_back(
                    getUniqueName({static_cast<int>(package["down_type_enum"].asInt()), package["down_key"].text()}));
            });
    }
    static LanguageController& languages() { return LanguageController::getInstance(); }
    /// What arrives until `count` packages have, and a while after.
    std::vector<std::string> await(size_t count) {
        // Gives up after 3600 frames, so a package that does not come fails the comparison instead
        // of hanging the test. The extra second lets packages show up that should not have come;
        // with a count of 0 it is the whole wait.
        for (int i = 0; i < 60 * 60 && arrived.size() < count; ++i) app.frame();
        app.play(1);
        return std::exchange(arrived, {});
    }
};

TEST_F(LanguagePackagesTest, ALanguageIsFetchedWhenItIsChosenAndForgottenWhenItIsLeft) {
    offer(R"({"system": {"lobby": {"version": 12}}})");
    offer(R"({"system": {"lobby_german": {"version": 12, "language": "German"},
                         "sale_german": {"version": 12, "language": "German"},
                         "party_german": {"version": 12, "language": "German"},
                         "develop_german": {"version": -2, "language": "German"}},
              "basic": {"311_german": {"version": 12, "language": "German"}},
              "new_theme": {"311_german": {"version": 12, "language": "German"}},
              "loading_view": {"7_german": {"version": 12, "language": "German"}},
              "c_21017": {"f311_german": {"version": 12, "language": "German"}},
              "c_21026": {"f0_german": {"version": 12, "language": "German"}}})",
          "German");
    // Decides which activities can be played today. "sale" belongs to two of them and one is
    // enough, so its package is wanted; the single one of "party" cannot be played, so that
    // package stays away.
    struct Today : ActivityCenterControl {
        bool canPlay(std::string_view name) const override {
            return name == "sale_weekend" || name == "new_theme" || name == "c_21017";
        }
        std::vector<std::string> getActivityNamesByResKey(std::string_view key) override {
            if (key == "sale") return {"sale_day", "sale_weekend"};
            if (key == "party") return {"party"};
            return {};
        }
    };
    // Leads from an activity to its package: new_theme to key 311, and the activities with a c_
    // type to f311. Together with the language suffix these give the keys in the German catalogue.
    struct Packages : ActivityDownloads {
        ActivityPackage getDownKeyAndDownTypeEnumByAcName(std::string_view, std::optional<int>) const override {
            return {"new_theme", DOWNLOAD_TYPE::NEWTHEME, "311"};
        }
        std::string getFeativalCResKey(int, std::string_view) const override { return "f311"; }
    };
    app.replace<Today>();
    app.replace<Packages>();
    // Makes loading_view 7_german one of the packages that are wanted.
    User::getInstance().setLoadingAniId(7);

    loadDownloads();
    languages().setLanguageKey(LANGUAGE::GERMAN);
    // Of the nine German packages four are left out: party_german and c_21026, whose activities
    // cannot be played, develop_german with its version -2, and basic 311, which comes only after
    // the launch.
    EXPECT_THAT(await(5), UnorderedElementsAre("system_lobby_german", "system_sale_german", "new_theme_311_german",
                                               "loading_view_7_german", "c_21017_f311_german"));
    downloads().downloadAllLanguageRes(LANGUAGE::GERMAN, false);
    EXPECT_THAT(await(0), ElementsAre()) << "once is enough";

    languages().setLanguageKey(LANGUAGE::ENGLISH);
    // Leaving the language has cleared the record, so the package counts as missing and can be
    // fetched anew below.
    EXPECT_TRUE(downloads().needDownload({DOWNLOAD_TYPE::SYSTEM, "lobby_german"}));
    // After the launch another set is wanted: basic 311 joins, while the new theme, the loading
    // view and c_21017 are not fetched again.
    state().isLaunching = false;
    languages().setLanguageKey(LANGUAGE::GERMAN);
    EXPECT_THAT(await(3), UnorderedElementsAre("system_lobby_german", "system_sale_german", "basic_311_german"));
}

TEST_F(LanguagePackagesTest, AScreenStaysEnglishUntilItsPackageIsThere) {
    offer("{}");
    offer(R"({"system": {"lobby_german": {"version": 12, "language": "German"}}})", "German");
    loadDownloads();
    Node screen;
    // Moves the screen to x = 5 in German. The package named here is lobby without a suffix; what
    // has to arrive first is lobby_german.
    const LanguageConfig table{DOWNLOAD_TYPE::SYSTEM, "lobby", json::parse(R"({"": {"German": {"pos_x": 5}}})")};
    bool isTold = false;
    languages().setLanguageKey(LANGUAGE::GERMAN);
    // Called once, before the package is there. The change is made and the callback runs when it
    // arrives, so the screen and the flag have to live until then.
    languages().updateLanguageByConfig(screen, table, [&](bool) { isTold = true; });
    EXPECT_FALSE(isTold);
    await(1);
    EXPECT_EQ(screen.position().x, 5);
    EXPECT_TRUE(isTold);
}

}
}
