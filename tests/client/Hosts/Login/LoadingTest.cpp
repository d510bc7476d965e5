/*
 * Tests the loading bar of the login, from the first package to the moment the lobby opens.
 * TestDownloader stands in for the real downloader: it keeps the callbacks that the login hands
 * over, and a test calls them through end to say that a package has arrived or failed. The
 * server's side comes from the replies of LoginFixture. Packages and replies have to be set before
 * open, because connecting starts the login. The last two tests check what is reported about the
 * start and how received bytes are added up.
 */
#include "engine/platform/Device.h"
#include "engine/platform/ScriptedServices.h"
#include "engine/render/View.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "src/Controllers/Download/Downloader.h"
#include "src/Journey/ShownNodes.h"
#include "tests/client/Hosts/Login/LoginFixture.h"

namespace ravo {
namespace {

struct TestDownloader : Downloader {
    std::vector<EntrancePackage> list;
    // Kept by key alone, without the type, so a later request for the same key replaces the
    // earlier callback.
    std::map<std::string, Function<void(bool)>> waiting;
    std::map<std::string, Progress> progress;

    void add(const std::string& key, int64_t bytes = 0) { list.push_back({{DOWNLOAD_TYPE::SYSTEM, key}, bytes}); }
    bool needDownload(const Package& id) const override { return missing.contains(id.key); }
    std::set<std::string> missing;
    // The callbacks are dropped, but the list stays, so a login that begins again asks for the
    // same packages.
    void reset() override { waiting.clear(); }
    std::vector<EntrancePackage> getEntranceDownloadList() const override { return list; }
    void download(const Package& id, Function<void(bool)> done, Progress told, bool ahead) override {
        // Downloads ahead of need are left unanswered, and end cannot find them.
        if (ahead) return;
        waiting[id.key] = std::move(done);
        progress[id.key] = std::move(told);
    }
};

struct LoadingTest : LoginFixture {
    TestDownloader packages;
    LoadingTest() { setDownloader(&packages); }
    // The pointer is taken back before the member it points to is destroyed.
    ~LoadingTest() override { setDownloader(nullptr); }
    // The callback stays in the map after the call, so a test can report the same package twice. A
    // key that was not requested makes at throw.
    void end(const std::string& key, bool ok = true) { packages.waiting.at(key)(ok); }
};

TEST_F(LoadingTest, ThePercentFollowsThePackages) {
    for (const char* key : {"a", "b", "c", "d"}) packages.add(key);
    open();
    // The bar starts at 5 and the packages share the other 95. With four of them each is worth
    // 23.75, which gives 28.75, 52.5, 76.25 and 100.
    EXPECT_EQ(login().loading().percent(), 5);
    end("a");
    EXPECT_EQ(login().loading().percent(), 28.75);
    end("b", false);  // the lobby opens without it
    EXPECT_EQ(login().loading().percent(), 52.5);
    EXPECT_TRUE(log.has("entrance_res_error", log::Level::Debug));
    end("c");
    end("c");  // told twice
    EXPECT_EQ(login().loading().percent(), 76.25);
    app.play(5);
    EXPECT_TRUE(isLoginScene());
    end("d");
    EXPECT_EQ(login().loading().percent(), 100);
    app.play(5);
    EXPECT_TRUE(isInLobby());
}

TEST_F(LoadingTest, ACampaignsPictureShowsAtTheNextStart) {
    const std::string address = "https://example.com/campaign.png";
    const std::string folder = app.files().writablePath() + "RVDownloadRes/";
    std::filesystem::create_directories(folder);
    // The picture is stored under the hash of its address, where the view looks for it. Both the
    // file and the setting must be there before the view is built; the hidden logo shows that the
    // picture took its place.
    std::filesystem::copy(app.files().resolve("commonpics/card1_vip_1.png"), folder + hash(address));
    app.settings().setText("login_loading_image", address);
    EXPECT_FALSE(LoginView().item("logo")->visible());
}

TEST_F(LoadingTest, OfManyPackagesTheLastOneCountsToo) {
    for (int i = 0; i < 100; ++i) packages.add(std::to_string(i));
    open();
    // Package 0 is held back. After 99 of 100 the bar stands at 5 + 99 * 0.95 = 99.05, which is
    // close to the end but must not open the lobby.
    for (int i = 1; i < 100; ++i) end(std::to_string(i));
    EXPECT_GT(login().loading().percent(), 98);
    app.play(10);
    EXPECT_TRUE(isLoginScene());
    end("0");
    app.play(5);
    EXPECT_TRUE(isInLobby());
}

TEST_F(LoadingTest, TheTestGroupLoadsBeforeTheLobbyAnswers) {
    app.settings().setInteger("login_launch_test_v2", 1);
    packages.add("a");
    // Without this reply the lobby's share of the bar stays open: the packages fill it from 0 to
    // 95, and the last 5 come with the answer that is sent by hand below.
    replies.erase("enter_lobby");
    open();
    EXPECT_EQ(login().loading().percent(), 0);
    end("a");
    EXPECT_EQ(login().loading().percent(), 95);
    server.send("enter_lobby", Value::map());
    app.play(0.1);
    EXPECT_EQ(login().loading().percent(), 100);
}

TEST_F(LoadingTest, ALoginThatBeginsAgainNeverOpensTheOldLobby) {
    open();
    EXPECT_EQ(login().loading().percent(), 100);
    // With no replies left the new login hangs, so only the old one, whose bar was already full,
    // could open the lobby.
    replies.clear();
    login().reLogin();  // the player goes over to another account while the bar still moves
    app.play(10);
    EXPECT_TRUE(isLoginScene());
    replies["login"] = accepted;
    potp().connect();
    app.play(10);
    EXPECT_TRUE(isLoginScene()) << "the lobby has not answered";
}

TEST_F(LoadingTest, WhoLogsInAgainIsStillAskedForHisConsent) {
    replies["login"].set("user_id", 20).set("policy_status", -1).set("facebook_id", 5);
    packages.missing = {"privacy_policy"};
    open(6);
    ASSERT_TRUE(packages.waiting.contains("privacy_policy")) << "it did not come with the others";
    // The old callback is gone from the login's point of view, so the second login has to request
    // the package again. Even when that download fails, the question must appear.
    login().reLogin();  // nobody answers for that download any more
    app.play(6);
    end("privacy_policy", false);
    app.play(1);
    EXPECT_THAT(shownTexts(), testing::Contains("I AGREE"));
}

TEST_F(LoadingTest, InEachWindowTheChoiceIsSeenWhole) {
    auto& signIn = dynamic_cast<ScriptedSignIn&>(*app.device().services().signIn);
    signIn.script = [](SignIn::Provider) { return Outcome::Done; };
    login().loading().showLoginBtnView();
    app.play(0.5);
    for (const auto& [width, height] : {std::pair(600, 1000), {1800, 600}, {1280, 720}}) {
        app.view().setPixels(width, height);
        app.play(0.1);
        const Size window = app.view().size();
        for (const char* name : {"btn_fb", "btn_guest"}) {
            const Node* button = findShown(name);
            ASSERT_TRUE(button);
            // Two opposite corners are taken from the button's own space into the window's. The
            // comparison is strict, so a button that touches the edge fails as well.
            const Vec2 corner = button->worldPoint({}),
                       other = button->worldPoint({button->size().width, button->size().height});
            EXPECT_TRUE(corner.x > 0 && corner.y > 0 && other.x < window.width && other.y < window.height)
                << name << " in " << width << " x " << height;
        }
    }
}

TEST_F(LoadingTest, TheTimesOfTheStartAreReported) {
    auto& times = state().RECORD_TIME;
    // From 100.04 to 103.97 are 3.93 seconds, reported as 3.9.
    times = {{"require_start", 1.8e9 + 100.04}, {"require_end", 1.8e9 + 103.97}, {"socket_open", 1.8e9 + 104}};
    // The repeated report of one package counts once, while the same key under another type is a
    // package of its own: 300 + 50 = 350.
    login().loading().recordTotalDownload({DOWNLOAD_TYPE::SYSTEM, "a"}, 300);
    login().loading().recordTotalDownload({DOWNLOAD_TYPE::SYSTEM, "a"}, 300);
    login().loading().recordTotalDownload({DOWNLOAD_TYPE::THEME, "a"}, 50);
    login().loading().onLoadEnd(77);
    const Value record = this->record("load_end");
    EXPECT_EQ(record["require_time"].asNumber(), 3.9);
    EXPECT_EQ(record["total"].asInt(), 77);
    EXPECT_EQ(record["total2"].asInt(), 350);
    EXPECT_TRUE(times.empty());
}

TEST(PackageRoundTest, BelievesAContradictionOnlyTheSecondTime) {
    PackageRound round;
    const Package id{DOWNLOAD_TYPE::SYSTEM, "a"};
    round.add({id, 100, "default"});
    // The total of 120 contradicts the known 100, so the sum stays at 10 until the same report
    // comes again and makes it 30. The way back to 100 takes two reports as well: first still 30,
    // then 20, although that is less than before.
    const struct {
        int64_t received, total, sum;
    } reports[] = {{10, 100, 10}, {10, 100, 10}, {30, 120, 10}, {30, 120, 30},
                   {20, 100, 30}, {20, 100, 20}, {90, 100, 90}};
    double now = 1000;
    for (const auto& [received, total, sum] : reports) {
        round.progress(id, received, total, ++now);
        EXPECT_EQ(round.receivedBytes(), sum) << received << " of " << total;
    }
    // This package was not added to the round, so its bytes do not count.
    round.progress({DOWNLOAD_TYPE::SYSTEM, "b"}, 5, 5, now);
    EXPECT_EQ(round.receivedBytes(), 90);
    EXPECT_TRUE(round.end(id, true, 1011));
    EXPECT_FALSE(round.end(id, true, 1012));
    // The first progress came at 1001 and the end at 1011, which makes 10. The second end is
    // refused and does not stretch the time.
    EXPECT_EQ(round.sums().at("default").time, 10);
}

}
}
