/*
 * Plays the ads through from the button to the account: a video is watched, the player is thanked,
 * a signed claim goes to the server, and the server pays. Many tests compare the server's balance
 * before and after, so a reward that is lost or paid twice shows up even where the client's own
 * figure looks right. Replies, logins, slots and cut connections are made to fall between these
 * steps. Other tests cover limits, big win offers, granted free games, the attribution and the
 * consent form. A video can be watched only once the ads are ready, and thanks are collected after
 * it.
 */
#include "engine/platform/Device.h"
#include "engine/render/View.h"
#include "rig/PopupSteps.h"
#include "server/Account.h"
#include "src/Absent/Adjust.h"
#include "src/Absent/AmazingStampController.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Common/AudioControl.h"
#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Common/ServerClock.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Ads/AdAttribution.h"
#include "src/Hosts/Ads/AdService.h"
#include "src/Hosts/Ads/Interstitials.h"
#include "src/Hosts/Ads/PracticeAds.h"
#include "src/Hosts/Ads/RewardedVideos.h"
#include "src/Hosts/Ads/ThemeOffers.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/SlotVideos.h"
#include "src/Model/User.h"
#include "src/Systems/Razodod/MissionGo.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"
#include "tests/client/LiveGame.h"

namespace ravo {

TEST(AdsPlacements, FollowSourceAndSubtype) {
    // The subtype picks one of a source's placements. A source without any placement must give
    // none, whether or not a subtype comes with it.
    EXPECT_EQ(getPlacementIdByADSource(ADSource::BigMoney, 2), "ad_theme_bigmoney_freereward");
    EXPECT_EQ(getPlacementIdByADSource(ADSource::Internal_TOLOBBY), "ad_in_back_to_lobby");
    EXPECT_EQ(getPlacementIdByADSource(ADSource::adMulReel), "");
    EXPECT_EQ(getPlacementIdByADSource(ADSource::adMulReel, 4), "");
    EXPECT_EQ(getPlacementIdByADSource(ADSource::ZarezoVezu, 1), "");
    EXPECT_EQ(getPlacementIdByADSource(ADSource::WheelCollect), "");
}

struct AdsTest : LiveGame {
    AdsTest() {
        logIn({"on ads", "level 20", "coins 900000000"});
        play(5);
        step("ads ready");
    }
    // Needs a video that is already on screen. It waits for the reward before leaving, because a
    // video left too early earns nothing.
    void watchVideo() {
        step("wait text \"Reward earned\"");
        tap("btn_leave");
    }
    // The pause before the tap lets the dialog settle. The four seconds after it cover the flight
    // of the coins and the claim with its reply, so that balances can be compared as soon as this
    // returns.
    void collectThanks() {
        step("wait node btn_ok");
        play(1);
        tap("btn_ok");
        play(4);
    }
    // Needs an entered slot with a free spin button, and returns with the offer still open. The
    // caller has to answer it, since the win's own show is held up until then.
    void winBigWithOffer() {
        order("set ads.percent 50");  // a tier that is always offered
        order("slot big");
        tap("btn_spin");
        step("wait node big_win_offer");
        play(20);
    }
};

TEST_F(AdsTest, TheWheelAloneIsOutsideTheDailyCap) {
    // The cap is reached at 240 and not after it: 239 still lets a login video through. The wheel
    // passes canShowAds even then, but allowShowAd refuses it, so the two questions are not
    // interchangeable.
    adControl().onKeepAlive(Value::map({{"adv_count", 239}}));
    EXPECT_TRUE(adControl().canShowAds(ADType::REWARDVIDEO, ADSource::Login));
    adControl().onKeepAlive(Value::map({{"adv_count", 240}}));
    EXPECT_FALSE(adControl().canShowAds(ADType::REWARDVIDEO, ADSource::Login));
    EXPECT_TRUE(adControl().canShowAds(ADType::REWARDVIDEO, ADSource::adMarquee));
    EXPECT_FALSE(adControl().allowShowAd(ADSource::adMarquee));
}

TEST_F(AdsTest, AClaimWaitsForAKeyAndKeepsItsSource) {
    adControl().showAds(ADType::REWARDVIDEO, ADSource::Login);
    watchVideo();
    // Takes away the key needed for signing the claim, between the video and its reward.
    adControl().reset();
    // The interstitial has two tasks: its report brings a new key, and its different source could
    // overwrite the one that the waiting claim has to keep.
    interstitials().showInternalAds(ADSource::Internal_POPUP);
    play(2);
    EXPECT_TRUE(sent("collect_ad_reward").empty());

    const int64_t before = account().balance();
    tap("btn_leave");  // the reply to the interstitial's report brings a key
    play(2);
    adControl().tryShowAdRewards();
    collectThanks();
    ASSERT_EQ(sent("collect_ad_reward").size(), 1u);
    // 1 is the source of the login video, so the claim has not taken on that of the interstitial.
    EXPECT_EQ(sent("collect_ad_reward")[0]["source"].asInt(), 1);
    EXPECT_EQ(account().balance() - before, adControl().getRewardCoin());
    step("expect ledger");
}

TEST_F(AdsTest, AClaimThatIsTurnedDownIsAFailure) {
    std::string heard;
    setAdReceiver(ADSource::LevelUp, {.failure = [&] { heard += "failure"; },
                                      .close = [&] { heard += "close "; },
                                      .success = [&](const Value&) { heard += "success"; }});
    // The server now expects another key than the one the client signs with, so the claim arrives
    // but is refused. The receiver must hear that the video closed and then that it failed, and
    // nothing of a success.
    order("set ads.key \"another\"");
    adControl().showAds(ADType::REWARDVIDEO, ADSource::LevelUp);
    watchVideo();
    play(2);
    EXPECT_EQ(heard, "close failure");
}

TEST_F(AdsTest, AClaimOutlivesANewLogin) {
    const int64_t before = account().balance();
    adControl().showAds(ADType::REWARDVIDEO, ADSource::Login);
    watchVideo();
    step("ads none");  // or the login would offer the next one
    LoginControl::getInstance().reLogin();
    play(10);
    // The claim may be settled during the login or may still wait for the thanks. Either way the
    // balance has to grow by one reward.
    if (shown("btn_ok")) collectThanks();
    EXPECT_EQ(account().balance() - before, adControl().getRewardCoin());
    step("expect ledger");
}

TEST_F(AdsTest, AClaimOutlivesTheGameAndIsPaidOnce) {
    const char* faults[] = {"behave", "cut before collect_ad_reward", "cut after collect_ad_reward"};
    // Each fault meets the claim at two moments, six rounds in all. The cut after the claim is the
    // case where a second payment threatens: the server may have paid, but the client has not
    // heard of it and claims again.
    for (const char* fault : faults) {
        for (const double secondsLeft : {0.2, 2.0}) {  // while the coins fly, and with the claim on its way
            SCOPED_TRACE(fault);
            const int64_t before = account().balance();
            order(fault);
            adControl().showAds(ADType::REWARDVIDEO, ADSource::Login);
            watchVideo();
            step("wait node btn_ok");
            play(1);
            // Read before the tap, so that the comparison does not depend on what the new login
            // brings.
            const double coins = adControl().getRewardCoin();
            tap("btn_ok");
            play(secondsLeft);
            // The fault is lifted before the login, so that a claim that is still open can get
            // through.
            order("behave");
            step("relogin");
            play(5);
            EXPECT_EQ(account().balance() - before, coins);
            EXPECT_FALSE(shown("btn_ok")) << "he has been thanked";
            step("expect ledger");
            step("ads ready");
        }
    }
}

TEST_F(AdsTest, TheMusicReturnsHoweverTheVideoEnds) {
    const auto volume = [] { return AudioControl::getInstance().getVolume().value_or(0); };
    // With stock a video opens and has to be left; without stock there is none, hence the check
    // for the button. The music is silenced as soon as an ad is asked for, so it must also return
    // when nothing was shown.
    for (const char* stock : {"ads ready", "ads none"}) {
        step(stock);
        adControl().showAds(ADType::REWARDVIDEO, ADSource::Login);
        EXPECT_EQ(volume(), 0);
        play(1);
        if (shown("btn_leave")) tap("btn_leave");
        play(1);
        EXPECT_GT(volume(), 0) << stock;
    }
}

TEST_F(AdsTest, ABalanceThatComesBeforeTheClaimLeavesTheCoinsWithThePlayer) {
    // A reference, so that each later look at user.coins gives the current figure, while before
    // keeps the old one.
    const User& user = User::getInstance();
    const double before = user.coins;
    adControl().showAds(ADType::REWARDVIDEO, ADSource::Login);
    watchVideo();
    step("wait node btn_ok");
    play(1);
    tap("btn_ok");
    // Asks for a balance while the claim has not yet been sent. The reply cannot contain the
    // reward, and taking it over as it stands would remove the coins the player has just seen
    // arrive.
    LobbyControl::getInstance().sendEnterLobby(LobbyFrom::Theme, 0);
    play(0.5);
    ASSERT_TRUE(sent("collect_ad_reward").empty());
    EXPECT_EQ(user.coins, before + adControl().getRewardCoin());
    // By now the claim has been answered as well. The same sum is expected again, so the reward
    // that was shown early is not added a second time.
    play(4);
    EXPECT_EQ(user.coins, before + adControl().getRewardCoin());
    step("expect ledger");
}

TEST_F(AdsTest, TwoVideosWhoseThanksHaveToWaitArePaidOnceEach) {
    tap("theme_102");
    step("wait node btn_spin");
    play(4);
    winBigWithOffer();
    // Taken when the big win is over and its offer stands open, so that the difference consists of
    // the two rewards alone. The open offer is also what makes both thanks wait.
    const int64_t before = account().balance();
    for (int i = 0; i < 2; ++i) {
        adControl().showAds(ADType::REWARDVIDEO, ADSource::Login);
        watchVideo();
        play(2);
    }
    tap("big_win_offer.root.btn_close");
    collectThanks();
    collectThanks();
    EXPECT_EQ(account().balance() - before, 2 * adControl().getRewardCoin());
    step("expect coins match");
}

TEST_F(AdsTest, ASourceWaitsForItsOwnLimit) {
    // The server's time is in milliseconds and the limits are in whole seconds.
    const double now = std::floor(getServerTime() / 1000);
    // A time that is still 10 seconds off holds its source back, while one that equals now no
    // longer does. The counter holds back the three-hour reward, and a source that is not
    // mentioned is free.
    const Value limits = Value::map({{"ad_atw_ts", now + 10}, {"ad_b_token_ts", now}, {"ad_3h_counter", 2}});
    adControl().updateAdData(Value::map({{"adData", Value::map()}, {"ad_limit_info", limits}}));
    EXPECT_FALSE(adControl().allowShowAd(ADSource::AtwBags));
    EXPECT_FALSE(adControl().allowShowAd(ADSource::Reward_3h));
    EXPECT_TRUE(adControl().allowShowAd(ADSource::BToken));
    EXPECT_TRUE(adControl().allowShowAd(ADSource::StampPacks));
}

TEST_F(AdsTest, FeaturesPayTheirVideosOnlyForASignedClaim) {
    logIn({"on atw challenge razodod", "level 60"});
    // Writes the three features' records into one string, so that a payment of whatever kind shows
    // as a difference without the test knowing its form.
    const auto paidState = [this] {
        return json::write(Value::list({account()["atw"], account()["challenge"], account()["razodod"]}));
    };
    for (const ADSource source : {ADSource::BCMission, ADSource::AtwBags, ADSource::BToken}) {
        SCOPED_TRACE(adSourceRow(source).name);
        // Sends the claim without a video, as a client could that skips it. What decides is the
        // signature: the forged one must change nothing, the calculated one must pay.
        const auto claim = [&](const std::string& signature) {
            sendRequest("collect_ad_reward", Value::map({{"source", toValue(source)}, {"rewardkey", signature}}), {});
            play(1);
        };
        const std::string before = paidState();
        claim("forged");
        EXPECT_EQ(paidState(), before);
        claim(rewardedVideos().calculateRewardKey());
        EXPECT_NE(paidState(), before);
    }
}

TEST_F(AdsTest, AnyVideoCompletesTheVideoMission) {
    constexpr int kVideoMission = 5;
    // A player who has no such mission counts as not having completed it.
    const auto isComplete = [] {
        const BCMissionState* mission = razodod().getMissionState(kVideoMission);
        return mission && mission->isComplete();
    };
    for (const bool isItsOwn : {true, false}) {
        SCOPED_TRACE(isItsOwn);
        // The feature's record is emptied first. Otherwise the mission completed in the first
        // round would satisfy the second before its video was watched.
        logIn({"set razodod {}", "on razodod", "level 60"});
        step("ads ready");
        ASSERT_FALSE(isComplete());
        isItsOwn ? missionGo::video() : adControl().showAds(ADType::REWARDVIDEO, ADSource::Login);
        watchVideo();
        if (!isItsOwn) collectThanks();
        play(2);
        EXPECT_TRUE(isComplete());
    }
}

TEST_F(AdsTest, OutcomesReachTheAlbumTheCityAndABonusMap) {
    // Static because the classes below are local to the function, and such classes cannot use its
    // automatic variables.
    static std::string heard;
    struct Album : AmazingStampController {
        void onAdsCompleted(const Value&) override { heard += "album paid"; }
        void tryCallback() override { heard += "album failed"; }
    };
    struct City : BuildYourDreamController {
        void onAdsCompleted(const Value&) override { heard += "city paid"; }
    };
    struct BonusMap : Node, BonusVideoOffer {
        void showBonusCollectADSuccess() override { heard += "map paid"; }
        void showBonusCollectADError() override { heard += "map failed"; }
    };
    app().replace<Album>();
    app().replace<City>();
    showAdDialog(*scene()->addChild(std::make_unique<BonusMap>()));
    const struct {
        ADSource source;
        const char *paid, *failed;
    } cases[] = {{ADSource::StampPacks, "album paid", "album failed"},
                 {ADSource::BydGet, "city paid", "album failed"},
                 {ADSource::BigMoney, "map paid", "map failed"}};
    for (const auto& each : cases) {
        heard.clear();
        adControl().showAds(ADType::REWARDVIDEO, each.source, 3);
        watchVideo();
        play(2);  // the server offers nothing there
        // Reads and clears in one go, so that the paid half below starts with nothing heard.
        EXPECT_EQ(std::exchange(heard, ""), each.failed);
        Value reply = Value::map({{"source", toValue(each.source)}});
        // Hands over a successful reply directly, as the server pays nothing here. It carries the
        // current key, so the client's key stays what it was.
        rewardedVideos().onClaimReply(reply.set("adData", Value::map({{"key", adControl().adKey()}})));
        EXPECT_EQ(heard, each.paid);
    }
}

TEST_F(AdsTest, GrantedFreeGamesStartWhenTheSlotIsEntered) {
    order("set ads.free_games 5");
    tap("theme_102");
    step("wait node slot_dialog.root.btn within 120");
    // The grant is asked for once and then gone from the account, so entering the slot again
    // cannot start the same games twice.
    EXPECT_EQ(sent("collect_ad_theme_game").size(), 1u);
    EXPECT_FALSE(account()["ads"].has("free_games"));
}

TEST_F(AdsTest, NoSpinIsPaidWhileGrantedFreeGamesAreAskedFor) {
    tap("theme_102");
    step("wait node btn_spin");
    play(2);
    order("set ads.free_games 5");
    // Holds the server's answer back for longer than the second played below, so that both
    // requests are counted while the free games are still being asked for.
    order("delay 1.5");
    // The grant arrives while the button is held down. Neither letting go nor tapping once more
    // may start a paid spin, as its cost would fall in a round that belongs to the free games.
    themeCtl()->spinButton().touchSpinBtnBegan();
    themeCtl()->videoGame().setThemeADFeatureTag(Value::map({{"free_spins", 5}}));
    themeCtl()->spinButton().touchSpinBtnEnded();
    tap("btn_spin");
    play(1);
    EXPECT_EQ(sent("collect_ad_theme_game").size(), 1u);
    EXPECT_EQ(sent("batch_spin").size(), 0u);
    order("delay 0");
    step("wait node slot_dialog.root.btn within 120");
    step("expect coins match");
}

TEST_F(AdsTest, AResumedBonusGameIsPaidBeforeGrantedFreeGamesStart) {
    tap("theme_102");
    step("wait node btn_spin");
    play(2);
    order("slot bonus");
    tap("btn_spin");
    step("wait node lucky_drums");
    order("set ads.free_games 5");
    // Restarts in the middle of the bonus game, so that on returning to the slot an unfinished
    // game and a grant are waiting together.
    logIn();
    tap("theme_102");
    step("wait node lucky_drums");
    // Opens the drums that can still be seen until the closing dialog appears. How many are needed
    // depends on the game, so the loop ends with the dialog's button or after the fifteenth.
    for (int drum = 1; drum <= 15 && !shown("slot_dialog.root.btn"); ++drum) {
        if (shown("drum" + std::to_string(drum))) tap("drum" + std::to_string(drum));
        play(3);
    }
    tap("slot_dialog.root.btn");
    step("wait text \"FREE GAMES\"");
    EXPECT_EQ(sent("collect_ad_theme_game").size(), 1u);
    step("expect coins match");
}

TEST_F(AdsTest, ABigWinWaitsForItsOfferWhichIsPaidOnce) {
    tap("theme_102");
    step("wait node btn_video");
    play(2);
    winBigWithOffer();
    ASSERT_TRUE(shown("big_win"));
    tap("big_win_offer.root.btn_collect");
    // Taken after the win and before the video, so the growth is what the offer adds. The offer
    // must then be gone from client and server alike, or it could be claimed again.
    const int64_t before = account().balance();
    watchVideo();
    collectThanks();
    EXPECT_GT(account().balance(), before);
    EXPECT_FALSE(themeOffers().getBigwinAdFlag());
    EXPECT_FALSE(account()["ads"].has("big_win_adv"));
    step("expect ledger");

    winBigWithOffer();
    // Declining does not end the offer at once: it moves to the sidebar, where it can be taken for
    // a while and then disappears without being touched.
    tap("big_win_offer.root.btn_close");
    play(3);
    EXPECT_FALSE(shown("big_win_offer"));
    EXPECT_TRUE(shown("sidebar_ad"));
    play(30);
    EXPECT_FALSE(shown("sidebar_ad"));
}

TEST_F(AdsTest, ABigWinsOfferFitsAWindowThatIsHigherThanWide) {
    tap("theme_102");
    step("wait node btn_video");
    play(2);
    step("window 720 960");
    winBigWithOffer();
    const Node* panel = shown("big_win_offer.root.bg");
    ASSERT_TRUE(panel);
    // Both edges are measured in the view's coordinates, so that a panel that has been scaled to
    // fit is judged by the width it has on screen.
    EXPECT_GE(panel->worldPoint().x, 0);
    EXPECT_LE(panel->worldPoint({panel->size().width, 0}).x, app().view().size().width);
}

TEST_F(AdsTest, TheThanksNameTheOffersCoinsAlsoAfterARestart) {
    tap("theme_102");
    step("wait node btn_video");
    play(2);
    winBigWithOffer();
    const double coins = adControl().getBigwinCoins();
    const int64_t before = account().balance();
    tap("big_win_offer.root.btn_collect");
    watchVideo();
    // Restarts after the video and before the thanks. The amount was read beforehand, so the
    // dialog has to get the offer's own sum again and not that of an ordinary video.
    step("relogin");
    step("wait node btn_ok");
    EXPECT_EQ(textOf("node_coin.label_coins"), COIN_PARSER(coins));
    collectThanks();
    EXPECT_EQ(account().balance() - before, coins);
    step("expect ledger");
}

TEST_F(AdsTest, ADeclinedOfferPaysWhatItSaysAfterAnotherWin) {
    tap("theme_102");
    step("wait node btn_video");
    play(2);
    for (const char* percent : {"1", "90"}) {  // of the second win; no tier makes an offer of them
        winBigWithOffer();
        tap("big_win_offer.root.btn_close");
        play(2);
        order(std::string("set ads.percent ") + percent);
        order("slot big");
        tap("btn_spin");
        // Together with the two seconds above this makes 14, so the second win is over while the
        // first offer still stands in the sidebar.
        play(12);
        const std::string said = textOf("sidebar_ad.root.coins");
        const int64_t before = account().balance();
        tap("sidebar_ad");
        watchVideo();
        collectThanks();
        // The label shows a shortened number, so the sum that was paid is shortened the same way
        // before the two are compared. A second win that changed only the label or only the
        // payment would be caught here.
        EXPECT_EQ(FONTS::formatByCount4(static_cast<double>(account().balance() - before), 5, true), said);
    }
}

TEST_F(AdsTest, ADeclinedOfferIsStillThereAfterALandscapePage) {
    tap("theme_103");
    step("wait node btn_spin");
    play(2);
    // Nine losses are set on the server and the tenth is played, which brings the offer for bad
    // luck.
    order("set ads.losses 9");
    order("slot lose");
    tap("btn_spin");
    step("wait text \"Bad luck?\"");
    play(1);
    tap("btn_close");
    play(4);
    // Turns the screen as a landscape page would, and back again below. Rebuilding the slot's
    // screen must not lose the sidebar entry, and it still has to run out: it is looked for 6
    // seconds after the close and again after 32.
    ScreenControl::getInstance().setScreenOrientation(false);
    play(1);
    ScreenControl::getInstance().resumeScreenOrientation();
    play(1);
    EXPECT_TRUE(sidebar().getThemeBNodeByName("sidebar_ad"));
    play(26);
    EXPECT_FALSE(sidebar().getThemeBNodeByName("sidebar_ad"));
}

TEST_F(AdsTest, AutomaticSpinsWaitForAnAnswerOnlyForAWhile) {
    tap("theme_101");
    step("wait node btn_spin");
    play(2);
    order("slot big");
    step("hold btn_spin");
    play(1);
    tap("btn_25");
    step("wait node big_win_offer within 20");
    // Nobody answers the offer. It has to go by itself into the sidebar, and the automatic spins
    // must still be on, as waiting for an answer is not a reason to end them.
    step("wait gone big_win_offer within 30");
    EXPECT_TRUE(shown("sidebar_ad"));
    EXPECT_TRUE(themeCtl()->spinButton().isAutoSpin());
}

TEST_F(AdsTest, AnOfferForWhoHasRunOutOfCoinsWaitsAlsoAfterAutomaticSpins) {
    // The fixture's player has 900 million coins; this one runs dry within the 25 spins.
    logIn({"coins 1500"});
    play(5);
    step("ads ready");
    tap("theme_101");
    step("wait node btn_spin");
    play(2);
    order("slot lose");
    step("hold btn_spin");
    play(1);
    tap("btn_25");
    play(60);
    EXPECT_FALSE(themeCtl()->spinButton().isAutoSpin());
    // Unlike the offer for a big win, this one must still be there after a minute, since without
    // coins no spin is left to go on with.
    EXPECT_TRUE(frontDialog());
}

TEST_F(AdsTest, BigWinOffersCountPerTier) {
    // Seven offers at a ratio of 50 leave their tier's counter at 5, so it stops there. The two
    // replies after them add one in all to the other tier.
    for (int i = 0; i < 7; ++i) themeOffers().onBatchSpin(Value::map({{"big_win_adv", 9}, {"big_win_adv_ratio", 50}}));
    themeOffers().onBatchSpin(Value::map({{"big_win_adv", 9}, {"big_win_adv_ratio", 25}}));
    themeOffers().onBatchSpin(Value::map({{"big_win_adv", 9}, {"pop_rate_us", 1}}));
    EXPECT_EQ(libMM::getIntegerForKey("MassiveWintag"), 5);
    EXPECT_EQ(libMM::getIntegerForKey("LegendaryWintag"), 1);
}

TEST_F(AdsTest, TheAttributionOnlyGrowsMoreCertain) {
    // A provider whose record the test can change while the game runs; the attribution reads it
    // again later, as the step to AdUser shows.
    struct Sdk : Adjust {
        Value record = Value::map({{"campaign", "x"}, {"network", "Organic"}, {"trackerName", "a::b"}});
        Value getAttribution() const override { return record; }
    };
    Sdk& sdk = app().replace<Sdk>();
    AdAttribution& attribution = AdAttribution::getInstance();
    attribution.reset();
    attribution.start();
    play(1);
    EXPECT_EQ(attribution.savedUserType(), AdAttribution::Unknown);
    EXPECT_EQ(sent("get_usertype").size(), 1u);
    // The network's "Organic" is accepted only after a wait. One second after the start the type
    // is still unknown, and the server has been asked for it.
    play(30);
    EXPECT_EQ(attribution.savedUserType(), AdAttribution::Organic);
    sdk.record.set("campaign", "LL-spring");
    play(61);
    EXPECT_EQ(attribution.savedUserType(), AdAttribution::AdUser);
    EXPECT_TRUE(adControl().isLLUserType());
    // Only the part of the tracker name before the "::" is reported.
    EXPECT_EQ(sent("update_usertype").at(0)["trackerName"].text(), "a");
    attribution.start();
    // A weaker record arrives after a new start. The type already saved has to hold, as it may
    // rise from Unknown through Organic to AdUser but not fall back.
    attribution.onUpdateAttribute(Value::map({{"campaign", "x"}, {"network", "Other"}}), AdAttribution::From::Sdk);
    EXPECT_EQ(attribution.savedUserType(), AdAttribution::AdUser);
}

TEST_F(AdsTest, TheWayBackFromASlotOffersAVideoOnceADay) {
    const auto comeBack = [this] {
        tap("theme_102");
        step("wait node btn_video");
        play(2);
        tap("btn_lobby");
        play(5);
    };
    comeBack();
    ASSERT_TRUE(showsText("Watch a short video"));
    tap("btn_collect");
    watchVideo();
    collectThanks();
    // 2 is the source of the video offered on the way back; the login video has 1.
    EXPECT_EQ(sent("collect_ad_reward").at(0)["source"].asInt(), 2);
    step("expect ledger");

    play(180);  // since the last ad
    comeBack();
    // The long wait rules out the distance between ads as a reason. The daily offer is used up,
    // and an ordinary ad takes its place.
    EXPECT_FALSE(showsText("Watch a short video"));
    EXPECT_TRUE(showsText("Practice video"));
}

TEST_F(AdsTest, ASecondTestGroupHasItsOwnOfferWhenCoinsRunOut) {
    tap("theme_102");
    step("wait node btn_spin");
    play(4);
    // These two lines put the player into the group with the other popup, whatever the login gave
    // him.
    User::getInstance().setOOCPopABTest(0);
    themeOffers().setNewTestB(true);
    DialogControl::getInstance().outofcoins(false, {});
    play(2);
    ASSERT_TRUE(popups().getDialog("new_ooc_popup"));
    tap("btn_collect");
    watchVideo();
    collectThanks();
    EXPECT_EQ(sent("collect_ad_reward").size(), 1u);
    step("expect ledger");
}

TEST_F(AdsTest, TheThanksForAVideoComeBeforeWhatWaitsInTheLobby) {
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    bool hasCome = false;
    // The handler must call next(), or the lobby's queue would stop at it.
    lobby.addEnterHandler("next_popup", [&hasCome](const Value&, Once<> next) {
        hasCome = true;
        next();
    });
    // The video has to be open before the lobby works through its queue, since the point is that
    // the queue waits for the video and then for its thanks.
    adControl().showAds(ADType::REWARDVIDEO, ADSource::Login);
    lobby.addEnterHandleData("next_popup");
    lobby.handleEnterLobby();
    watchVideo();
    step("wait node btn_ok");
    EXPECT_FALSE(hasCome);
    collectThanks();
    EXPECT_TRUE(hasCome);
}

TEST_F(AdsTest, AVideoDoublesWhatALevelBrought) {
    tap("theme_102");
    step("wait node btn_video");
    play(2);
    order("slot levelup");
    tap("btn_spin");
    step("wait node btn_double");
    play(1);
    // The server's own record of what level 21 brought, read before it is claimed. The balance is
    // taken at the same moment, so the win of the spin is not part of the difference.
    const int64_t coins = account()["ads"]["level_ups"]["21"].asInt(), before = account().balance();
    EXPECT_GT(coins, 0);
    tap("btn_double");
    play(1);
    // Leaving early must pay nothing and must also keep the offer open, so that the second attempt
    // pays the sum once.
    tap("btn_leave");  // too early, and then he wants it after all
    play(0.5);
    tap("btn_double");
    watchVideo();
    play(2);
    EXPECT_EQ(account().balance() - before, coins);
    step("wait text \"YOU WON\"");
    step("back");
    play(4);
    step("expect ledger");
}

TEST_F(AdsTest, EachOfTwoLevelsInARowIsDoubled) {
    tap("theme_101");
    step("wait node btn_spin");
    play(3);
    // The level rises without a win, so no other coins mix with those of the level.
    order("slot levelup lose");
    tap("btn_spin");
    step("wait node btn_double");
    play(3);
    order("slot levelup lose");
    tap("btn_spin");
    play(1);
    // Read before either offer is paid. The second level was reached while the first offer stood
    // unanswered, so both must be on record, and they are then offered one after the other, 21
    // before 22.
    const Value offers = account()["ads"]["level_ups"];
    ASSERT_EQ(offers.size(), 2u);
    for (const char* level : {"21", "22"}) {
        const int64_t before = account().balance();
        step("wait node btn_double");
        play(0.5);
        tap("btn_double");
        watchVideo();
        play(2);
        EXPECT_EQ(account().balance() - before, offers[level].asInt()) << level;
        step("wait text \"YOU WON\"");
        step("back");
    }
    play(4);
    step("expect ledger");
}

TEST_F(AdsTest, ADeviceIsAskedForConsentBeforeItsFirstAd) {
    libMM::setIntegerForKey("ad_consent_asked", 0);
    app().device().services().ads = std::make_unique<PracticeAds>(true);
    // The level is lowered for the first part and the old one kept for restoring it. A player at
    // this level gets no videos, so he must not be bothered with the form.
    const int level = std::exchange(User::getInstance().level, 3);
    adService().startLoadAds();
    LobbyThemeControl::getInstance().handleEnterLobby();
    play(3);
    EXPECT_FALSE(showsText("consent form")) << "no video is offered to him yet";
    User::getInstance().level = level;
    // The form has to come on two ways: at a login, and during play when the player becomes one
    // who gets ads. Flag and service are renewed each round, because the round before has already
    // given its answer.
    for (const bool atLogin : {false, true}) {
        libMM::setIntegerForKey("ad_consent_asked", 0);
        app().device().services().ads = std::make_unique<PracticeAds>(true);
        if (atLogin) {
            LoginControl::getInstance().reLogin();
        } else {  // an attribution has made him a player who gets ads
            adControl().onUpdateUserType(Value::map({{"adData", Value::map({{"key", "any"}})}}));
            LobbyThemeControl::getInstance().handleEnterLobby();
        }
        play(3);
        // Until the form is answered no video may be shown. Afterwards videos are allowed and the
        // consent is no longer due, so he is not asked twice.
        EXPECT_FALSE(adControl().canShowAds(ADType::REWARDVIDEO));
        step("wait text \"consent form\"");
        play(1);
        tap("btn_leave");
        play(1);
        EXPECT_TRUE(adControl().canShowAds(ADType::REWARDVIDEO));
        EXPECT_FALSE(adService().isConsentDue());
    }
}

}
