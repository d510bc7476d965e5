/*
 * Checks the registry that holds one entry per activity, and the reader that turns JSON rows into
 * such entries. The fixture loads the real modules for each test; some tests compare them with the
 * server's tables, the translations and the pictures on disk. Others build a small row named
 * "sale" and look at the entry or at the log, since a faulty row is reported there. The log is
 * captured from before the loading on, so tests that expect it to be empty cover the loading as
 * well.
 */
#include "src/Hosts/Activity/ActivityRegistry.h"

#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "server/Tables.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Hosts/Activity/ActivityNames.h"
#include "src/Hosts/Activity/ActivityRows.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Systems/ActivityConfigs/ActivityConfigs.h"
#include "src/UI/Language/LanguageController.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>
#include <map>
#include <set>

namespace ravo {

namespace {

class ActivityRegistryTest : public testing::Test {
protected:
    // The body runs after the members below are built, so the app is up and the log is already
    // captured when the modules load.
    ActivityRegistryTest() { loadActivityConfigs(); }
    /// Reads a sound row named "sale" with these fields laid over it.
    static std::vector<ActivityConfigEntry> readSale(std::string_view fields) {
        Value row = json::parse(R"({"ids": [900001],
            "look": {"title": "Sale", "palette": "red", "backdrop": "rays", "motif": "coins"}})");
        // A field replaces the whole field of the same name. A slip inside "look" therefore has to
        // give all of its four parts again.
        for (const auto& [key, field] : json::parse(fields).fields()) row.set(key, field);
        // The entries are only returned. They reach the registry when a test adds them itself.
        return readActivityRows("Test", Value::map({{"sale", row}}));
    }
    static ActivityRegistry& registry() { return ActivityRegistry::getInstance(); }

    App _app{{.draws = false}};
    const log::Capture _log;
};

}

TEST_F(ActivityRegistryTest, AllModulesLoadWithoutAFaultAndTheServerKnowsTheSameActivities) {
    const server::Tables tables("");
    // Without this, an empty registry would pass the loop below without a single check.
    ASSERT_FALSE(registry().entries().empty());
    // Equal counts, together with the lookup of each entry below, show that neither side has an
    // activity the other lacks.
    EXPECT_EQ(registry().entries().size(), tables.activities().size());
    EXPECT_EQ(_log.lines(), std::vector<std::string>());
    for (const ActivityConfigEntry& entry : registry().entries()) {
        const auto* known = tables.findActivity(entry.activity_type.back());
        ASSERT_TRUE(known) << entry.name;
        // Compares addresses: the last id and the name must lead to the same row of the server.
        EXPECT_EQ(known, tables.findActivity(entry.name));
        EXPECT_EQ(known->ids, entry.activity_type);
        EXPECT_EQ(known->package, entry.resource_key);
        EXPECT_EQ(known->packageType, getDownType(entry.download_type));
    }
}

TEST_F(ActivityRegistryTest, EveryIdOfAnEntryLeadsToIt) {
    const ActivityConfigEntry* rocket = registry().find("rocket");
    ASSERT_TRUE(rocket);
    EXPECT_EQ(rocket->id(), 70);
    // An entry may have several ids. id() gives 70 here, but 11001 finds the very same entry.
    EXPECT_EQ(registry().findById(11001), rocket);
    EXPECT_EQ(registry().findById(-10007)->name, "stamp_beginner_display");
    EXPECT_FALSE(registry().findById(10210));
    EXPECT_FALSE(registry().find(""));
}

TEST_F(ActivityRegistryTest, TitlesAreOneLineInThePlayersLanguage) {
    EXPECT_EQ(registry().find("tower_booster1")->title(), "Tower Booster");
    LanguageController::getInstance().setLanguageKey(LANGUAGE::GERMAN);
    EXPECT_EQ(registry().find("tower_booster1")->title(), "MÜNZTURM-BOOSTER");
    EXPECT_EQ(registry().find("multi_share_invite2")->title(), "MEHR FREUNDE EINLADEN");
    // Accented letters outside ASCII are raised too, while ß stays as it is.
    EXPECT_EQ(poster::inCapitals("Größe für 3 Äpfel, piñata"), "GRÖßE FÜR 3 ÄPFEL, PIÑATA");
}

TEST_F(ActivityRegistryTest, TitlesAndButtonsAreTranslated) {
    const server::Tables tables("");
    LanguageController& languages = LanguageController::getInstance();
    for (const std::string_view language : {LANGUAGE::GERMAN, LANGUAGE::CHINESE, LANGUAGE::JAPANESE}) {
        languages.setLanguageKey(language);
        for (const auto& [name, row] : tables.calendar().fields()) {
            const ActivityConfigEntry* entry = registry().find(name);
            ASSERT_TRUE(entry) << name;
            // The key depends on the row's tid as well as on the entry's id, so the rows of the
            // calendar are checked and not just the entries.
            EXPECT_TRUE(languages.hasTranslation(activityNameKey(entry->id(), row["tid"].asInt())))
                << name << " needs a text of ACTIVITY_TITLE in " << language;
        }
        for (const ActivityConfigEntry& entry : registry().entries()) {
            // Such a button shows the text written in its row, so another language needs a
            // translation under the entry's name. Entries without a button of their own pass.
            const bool isButtonEnglish = entry.buttonSpriteConfig && !entry.buttonSpriteConfig->use_language_label;
            EXPECT_TRUE(!isButtonEnglish || languages.hasTranslation("ACTIVITY_BUTTON." + entry.name))
                << entry.name << " needs a text of ACTIVITY_BUTTON in " << language;
        }
    }
}

TEST_F(ActivityRegistryTest, EachActivityOfTheRotationHasAPictureOfItsOwn) {
    const server::Tables tables("");
    std::map<std::string, std::string_view> owners;
    // Serves only the failure message. It is reduced in a pass of its own, so that the first clash
    // already lists just the motifs no row uses.
    std::set<std::string_view> freeMotifs(std::begin(kActivityMotifs), std::end(kActivityMotifs));
    for (const auto& [name, row] : tables.calendar().fields())
        if (const ActivityConfigEntry* entry = registry().find(name)) freeMotifs.erase(entry->look.motif);
    for (const auto& [name, row] : tables.calendar().fields()) {
        const ActivityConfigEntry* entry = registry().find(name);
        ASSERT_TRUE(entry) << name;
        std::vector<std::string> pictures{entry->look.motif};
        if (entry->look.motif == "slot") {  // the slot's own picture: once a day
            pictures.clear();
            // A slot with tid 102 on days 1 and 8 gives "slot 102 on day 1" and "slot 102 on day
            // 8". Two rows for one slot clash only if they share a day.
            for (const Value& day : row["days"].items())
                pictures.push_back(fmt::format("slot {} on day {}", row["tid"].asInt(), day.asInt()));
        } else {
            EXPECT_TRUE(_app.files().exists("poster/nopack/motif_" + entry->look.motif + ".png")) << name;
        }
        for (const std::string& picture : pictures) {
            // emplace keeps an existing element, so on a clash the owner is the row that took the
            // picture first.
            const auto [owner, isNew] = owners.emplace(picture, name);
            EXPECT_TRUE(isNew) << picture << ": " << name << " and " << owner->second
                               << ". Free are: " << fmt::format("{}", fmt::join(freeMotifs, " "));
        }
    }
}

TEST_F(ActivityRegistryTest, TheHallListsDealsAndSalesAmongTheOffers) {
    const server::Tables tables("");
    // The lane is chosen in the server's tables and isOffer in the client's entry, so the two have
    // to agree row by row.
    for (const char* lane : {"calendar/deals", "calendar/sales"})
        for (const auto& [name, row] : tables.table(lane).fields()) EXPECT_TRUE(registry().find(name)->isOffer) << name;
}

TEST_F(ActivityRegistryTest, ConstantsOfARowAnswerLikeRules) {
    const ActivityConfigEntry plain = readSale("{}").at(0);
    EXPECT_EQ(plain.resource_key, "sale");
    // A rule the row does not give stays an empty function, so callers have to test it before they
    // call it.
    EXPECT_FALSE(plain.enable_func || plain.end_time || plain.show_lock || plain.no_show_lobby || plain.popup_dialog);

    const auto sales = readSale(R"({"enabled": false, "open_for": 1000000, "no_card": true, "show_lock": "stamp",
        "relative_resource_key": ["video_pop", ["dynamic", "offer"]], "skeletons": [], "button": {"text": "GO"},
        "eventList": {"USER.LEVEL": ["card"]}})");
    const ActivityConfigEntry& sale = sales.at(0);
    EXPECT_FALSE(sale.enable_func());
    // The rule answers in seconds while the server clock counts milliseconds: at 5000000 ms it
    // gives 5000 + 1000000 = 1005000.
    EXPECT_EQ(sale.end_time(), static_cast<int64_t>(getServerTime() / 1000) + 1000000);
    EXPECT_TRUE(sale.no_show_lobby());
    EXPECT_EQ(sale.show_lock(), LobbyControl::getInstance().getStampLevel());
    // A bare name means a system package; a pair gives the type first and then the name.
    const std::vector<Package> related{{DOWNLOAD_TYPE::SYSTEM, "video_pop"}, {DOWNLOAD_TYPE::DYNAMIC, "offer"}};
    EXPECT_EQ(sale.relatedPackages(), related);
    // An empty list still makes a function that can be called, and it returns no skeletons.
    EXPECT_TRUE(sale.spineConfigFunc().empty());
    EXPECT_FALSE(sale.buttonSpriteConfig->use_language_label);
    // Each word in an event's list switches on one part: "card" refreshes the display and leaves
    // the label alone.
    EXPECT_TRUE(sale.eventList.at(0).refreshLobbyDisplay);
    EXPECT_FALSE(sale.eventList.at(0).refreshLabel);
    EXPECT_EQ(_log.lines(), std::vector<std::string>());
}

TEST_F(ActivityRegistryTest, ASlipInARowIsNamed) {
    // Each pair holds the fields laid over the sound row and a piece of the message they must
    // cause.
    const std::pair<std::string_view, std::string_view> slips[] = {
        {R"({"popup_dailog": "A"})", "unknown field \"popup_dailog\""},
        {R"({"resource_key": "../a"})", "is no package key"},
        {R"({"download_type": "c_1"})", "no such package type"},
        {R"({"show_lock": "garden"})", "no such feature"},
        {R"({"leads_to": "moon"})", "can't lead to"},
        {R"({"look": {"title": "A", "palette": "red", "backdrop": "rays", "motif": "cat"}})", "no such motif"},
        {R"({"background": "a{seasn}/b.png"})", "unknown placeholder"},
        {R"({"background": "a{season}/b.png"})", "needs a game"},
        {R"({"button": {"key": "A.b", "text": "B"}})", "unknown field \"key\""},
        {R"({"eventList": {"USER.LEVEL": ["lable"]}})", "has no part"},
    };
    for (const auto& [fields, fault] : slips) {
        // A capture for each slip, so that a message from an earlier one can't satisfy this check.
        const log::Capture log;
        // A slip does not cost the whole row: the entry is still made. Only a row without ids, as
        // checked after the loop, yields none.
        EXPECT_EQ(readSale(fields).size(), 1);
        EXPECT_TRUE(log.has(fault)) << fields;
    }
    EXPECT_TRUE(readSale(R"({"ids": []})").empty());
}

TEST_F(ActivityRegistryTest, RulesCompleteTheirRowAndMayNotRepeatIt) {
    registry().add(readSale(R"({"no_card": true})").at(0));
    registry().addRules("Test", "sale", {.enable_func = [] { return false; }});
    EXPECT_FALSE(registry().find("sale")->enable_func());
    EXPECT_TRUE(registry().find("sale")->no_show_lobby());
    // Checked before the faults below are provoked, because the capture keeps collecting.
    EXPECT_TRUE(_log.lines().empty());

    registry().addRules("Test", "sale", {.no_show_lobby = [] { return false; }});
    EXPECT_TRUE(_log.has("no_show_lobby is given twice"));
    // The row exists, but rules must also name the module it came from.
    registry().addRules("Bingo", "sale", {});
    EXPECT_TRUE(_log.has("no row in module Bingo"));

    // Has another name but the same id 900001, which already leads to "sale". The registry refuses
    // it, so its name is not found either.
    ActivityConfigEntry twin = readSale("{}").at(0);
    twin.name = "twin";
    registry().add(twin);
    EXPECT_TRUE(_log.has("belongs to sale"));
    EXPECT_FALSE(registry().find("twin"));
}

}
