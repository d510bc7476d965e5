/*
 * Checks the small campaigns around the slot game: email and phone binding, links, surveys, inbox
 * adverts and one-off prizes. A test either lets the server answer real commands or feeds
 * hand-written messages into the component with keepAlive() and reply(), which needs a login
 * first. Popups are then tapped by node path, and the outcome is read from the component's state,
 * the commands sent, the links opened and the ledger. Waiting with play() matters throughout,
 * since replies and popups arrive over time.
 */
#include "engine/base/Secrets.h"
#include "engine/platform/Device.h"
#include "engine/scene/Input.h"
#include "engine/scene/Typing.h"
#include "server/Account.h"
#include "server/GameServer.h"
#include "server/Tables.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/Operation/ActivityComponent_Operation.h"
#include "src/Systems/ActComps/Operation/Links.h"
#include "src/Systems/ActComps/Operation/SurveyCommands.h"
#include "src/Systems/ActComps/Operation/TextField.h"
#include "src/UI/PopupController.h"
#include "tests/client/CommandWalk.h"

namespace ravo {

struct OperationTest : CommandWalk {
    static ActivityComponent_Operation& operation() { return activity<ActivityComponent_Operation>(); }
    // Hands the component a keep-alive message without a server round trip, so a test can leave
    // out or null single fields. What a field's absence means is what several tests below are
    // about.
    static void keepAlive(std::string_view data) { operation().setData(json::parse(data), FROM::KEEP_ALIVE); }
    static void reply(std::string_view command, std::string_view data) { systems().oncmd(command, json::parse(data)); }
    static std::string lastLink() {
        const auto& links = app().device().openedLinks();
        return links.empty() ? "" : links.back();
    }
    void start(std::vector<std::string> orders) {
        logIn(orders);
        play(3);
    }
    void tapAndWait(const std::string& path) {
        tap(path);
        play(3);
    }
    void takePrize() {
        tapAndWait("btn");
        step("expect ledger");
    }
};

TEST_F(OperationTest, TheEmailPopupIsDueOnceADayWhileNoAddressIsBound) {
    start({"activity on collect_user_email"});
    EXPECT_EQ(operation().email.getEmailPrizeNum(), 20'000);
    // Passing true asks without spending the day's showing, and ignores that it is spent: the
    // plain call uses it up on the next line and fails on the one after, but the last call with
    // true succeeds again once no address is bound.
    EXPECT_TRUE(operation().checkShouldShowEmailDialog(true));
    EXPECT_TRUE(operation().checkShouldShowEmailDialog());
    EXPECT_FALSE(operation().checkShouldShowEmailDialog());
    keepAlive(R"({"user_info": {"email_bind": 1}})");
    // A message without user_info leaves the binding alone, whereas an empty user_info, as sent
    // next, removes it.
    keepAlive("{}");
    EXPECT_FALSE(operation().checkShouldShowEmailDialog(true));
    keepAlive(R"({"user_info": {}})");
    EXPECT_TRUE(operation().checkShouldShowEmailDialog(true));
    EXPECT_TRUE(operation().email.getUserBindedEmailWin());
    // The null makes the difference: the previous message lacked bind_email_prize and left the win
    // standing, this one carries the key and ends it.
    keepAlive(R"({"user_info": {"email_bind": 1, "bind_email_prize": null}})");
    EXPECT_FALSE(operation().email.getUserBindedEmailWin()) << "a collected prize stays";
}

TEST_F(OperationTest, APushMessageAboutTheAddressLeavesTheNextGiftToBeClaimed) {
    start({"on gifts", "gifts push 40 7000", "activity on collect_user_email"});
    step("notification 10004 mail");
    start({});
    step("expect popup collect_user_email_popup");
    step("close popups");
    step("background");
    step("notification 10000 40");
    step("foreground");
    play(5);
    step("expect popup broadcast");
    step("close popups");
    // The message about the address has had its popup at the earlier login, so a further login
    // must not open it again.
    start({});
    EXPECT_FALSE(popups().getDialog("collect_user_email_popup")) << "it opens at every start";
}

TEST_F(OperationTest, APushMessageAboutTheAddressAlsoOpensItsPopupWhileTheActivityIsOff) {
    start({"on gifts", "level 20"});
    step("notification 10004 mail");
    start({});
    step("expect popup collect_user_email_popup");
    EXPECT_TRUE(showsText("200,000"));
}

TEST_F(OperationTest, ATapPutsTheCursorIntoTheAddress) {
    start({"activity on collect_user_email"});
    step("popup collect_user_email_popup");
    play(1);
    step("type field \"mm mm\"");
    auto& field = dynamic_cast<TextField&>(*shown("field"));
    const float left = 16, end = shown("caret")->position().x;
    // Taps at an x given in the field's own coordinates and types there, so what is typed shows
    // where the tap put the cursor. A \b in the text deletes the character before the cursor.
    const auto typeAt = [&](float x, std::string_view text) {
        const Vec2 at = field.worldPoint({x, 30});
        app().input().touchBegan(at);
        app().input().touchEnded(at);
        typeText(text);
    };
    // The field doesn't keep the typed space and holds mmmm. A tap halfway puts the cursor after
    // the second m; \b removes that m and @ takes its place, giving m@mm.
    typeAt((left + end) / 2, "\b@");
    EXPECT_EQ(field.text(), "m@mm");
    EXPECT_LT(shown("caret")->position().x, end);
    // At the left edge the cursor stands before the first character, so \b finds nothing to delete
    // and the a goes in front. The tap at 500 lies beyond the text and puts the z at its end.
    typeAt(left, "\ba");
    typeAt(500, "z");
    EXPECT_EQ(field.text(), "am@mmz");
}

TEST_F(OperationTest, ABrokenLineNeitherBlocksTheScreenNorLosesTheEmailPrize) {
    start({"activity on collect_user_email"});
    step("popup collect_user_email_popup");
    step("type field \"player@example.org\"");
    // Each of the two commands meets a cut line before it gets through. The 15 seconds let the
    // client recover: btn_collect must be there to tap after the first cut, and the account must
    // record the payment after the second.
    order("cut before set_user_extra_info");
    tap("btn_send");
    play(15);
    order("cut before collect_bind_email_prize");
    tap("btn_collect");
    play(15);
    takePrize();
    EXPECT_TRUE(account()["email"].has("paid"));
    EXPECT_FALSE(operation().email.getUserBindedEmailWin());
}

TEST_F(OperationTest, AKeepAliveThatWasOnItsWayDoesNotOfferTheCollectedEmailPrizeAgain) {
    start({"activity on collect_user_email"});
    step("popup collect_user_email_popup");
    step("type field \"player@example.org\"");
    tapAndWait("btn_send");
    order("delay 1");
    // With a delay of 1 the two exchanges overlap: the keep-alive starts at 0 and the claim at
    // 0.5. By the first check at 1.3 the keep-alive's answer, which knows nothing of the claim, is
    // due, and it must not set the win again.
    JackpotControl::getInstance().keepAliveFunc();
    play(0.5);
    tap("btn_collect");
    play(0.8);
    EXPECT_FALSE(operation().email.getUserBindedEmailWin());
    order("delay 0");
    play(2);
    EXPECT_FALSE(operation().email.getUserBindedEmailWin());
    takePrize();
}

TEST_F(OperationTest, ReportsHoldNoAddressNumberOrCode) {
    const Value message = json::parse(R"({"email": "a@b.cd", "bind_phone": {"phone_num": 5550100},
                                          "bind_phone_num": "123456", "email_bind": 1})");
    // Email, phone_num and bind_phone_num go together with their keys, also inside bind_phone,
    // which stays as an empty object. The similarly named email_bind is kept, so a key that merely
    // starts like a secret one is no match.
    EXPECT_EQ(withoutSecrets(message), json::parse(R"({"bind_phone": {}, "email_bind": 1})"));
}

TEST_F(OperationTest, ThePhoneScreensHearWhyNoCodeCame) {
    start({});
    Value heard;
    EventCenter::getInstance().registerEvent(EVENTNAMES::BIND_PHONE_NUMBER_COMMON::INTERFACE_REFRESH, "test",
                                             [&heard](const Value& news) { heard = news; });
    // The code follows which keys are present: send_success gives 1 even with the value 0, and
    // already_bound gives 2 even beside send_success. The error is the first that applies, with
    // phone_num_err (1) before send_max_num (2), and that before both send_fail (3) and
    // already_bound (5). A phone_num_err of false doesn't count, so the last row falls through to
    // 3.
    const struct {
        const char* reply;
        int code, error;
    } cases[] = {{"{}", 0, 0},
                 {R"({"send_success": 0})", 1, 0},
                 {R"({"send_success": 1, "already_bound": 1})", 2, 5},
                 {R"({"already_bound": 1, "send_max_num": 1, "send_fail": 1})", 2, 2},
                 {R"({"phone_num_err": 1, "send_max_num": 1})", 0, 1},
                 {R"({"send_fail": 1, "phone_num_err": false})", 0, 3}};
    for (const auto& [text, code, error] : cases) {
        reply("send_verification_code", text);
        EXPECT_EQ(heard, Value::map({{"is_code", true}, {"code", code}, {"error_type", error}})) << text;
    }
}

TEST_F(OperationTest, ACodeThatHasRunOutIsNoPhoneNumber) {
    start({"level 20", "activity on bind_phone_number_common"});
    step("popup bind_phone_number_common_popup");
    step("type field \"5550100\"");
    tapAndWait("btn_send");
    step("type field \"342285\"");
    // A day passes while the code stands in the field. Were the digits kept when the code runs
    // out, they would be taken for a phone number.
    order("clock 86400");
    play(12);
    EXPECT_FALSE(showsText("342285"));
}

TEST_F(OperationTest, ThePhoneEntryOutlastsItsPrizeButNotInTheInbox) {
    start({});
    const PhoneBinding& phone = operation().phone;
    reply("is_sure_verification_code", R"({"phone_num": 5550100})");
    EXPECT_FALSE(phone.isBindPhone());  // there is no record to write it into
    // A bind_phone record is enough to count as bound, even with an empty phone_num. With is_show
    // and coins at 0, canShow50014() is still false until the collect reply arrives, and that
    // reply may have a win of 0.
    keepAlive(R"({"bind_phone": {"phone_num": ""}, "phone_num_status": {"is_show": 0, "coins": 0}})");
    EXPECT_TRUE(phone.isBindPhone());
    EXPECT_FALSE(phone.canShow50014());
    reply("collect_bind_phone_coins", R"({"win": 0})");
    EXPECT_TRUE(phone.canShow50014());
    EXPECT_FALSE(phone.canShow50014Inbox());
}

TEST_F(OperationTest, ALinkIsCutOutOfItsTextAndOnlyWebLinksOpen) {
    start({"activity on live_show"});
    // The link starts at http where there is one, even right behind another letter, and ends
    // before a comma, a semicolon or a closing angle bracket. Without a scheme it starts at the
    // :// itself, and a text without :// yields the event page.
    const std::pair<const char*, std::string> cases[] = {
        {"See https://a.example/x?y=1, now", "https://a.example/x?y=1"},
        {"<a href=Xhttp://a>b</a>", "http://a"},
        {"://a;b", "://a"},
        {"a.example", eventPageLink()}};
    for (const auto& [text, link] : cases) EXPECT_EQ(linkInText(text), link);

    const auto openLiveShow = [this](std::string_view news) {
        keepAlive(news);
        step("popup live_show_popup");
        tapAndWait("line1.btn");
        step("close popups");
    };
    openLiveShow(R"({"halloween_watch": ["every Sunday"]})");
    EXPECT_EQ(lastLink(), eventPageLink());
    // The fault has to be announced before the link is tapped. Since the file link isn't opened,
    // the last link remains the event page of the call before.
    expectFault("refused to open");
    openLiveShow(R"({"halloween_watch": ["file:///etc/passwd"]})");
    EXPECT_EQ(lastLink(), eventPageLink());
}

TEST_F(OperationTest, AStatusKeepsTheComebackFlagsAndReplacesTheRest) {
    start({"level 20"});
    const auto status = [](std::string_view fields) {
        // Doubled braces come out as single ones, so the fields land inside {"survey_status":
        // {...}}.
        keepAlive(fmt::format(R"({{"survey_status": {{{}}}}})", fields));
    };
    const SurveyAdverts& adverts = operation().adverts;
    status(fmt::format(R"("lobby_display_flag_20211216": 1, "reward_collect_flag_20211216": 0,
                          "survey_collect_flag_20240204": 0, "survey_20240204_end_ts": {0}, "survey_20240204_uid": "u",
                          "survey_collect_flag_20240217": 0, "survey_20240117_end_ts": {0})",
                       serverSeconds() + 5));
    EXPECT_EQ(adverts.inboxAdvertisementDataLeftTime(), 5);
    EXPECT_FALSE(adverts.inboxAdvertisementDataNotShow());
    EXPECT_TRUE(operation().inboxSurvey.isInboxSurveyCanShow());
    // After exactly the 5 seconds left, the advert has ended: the time left goes from 5 to -1, not
    // to 0.
    play(5);
    EXPECT_EQ(adverts.inboxAdvertisementDataLeftTime(), -1);
    EXPECT_TRUE(adverts.inboxAdvertisementDataNotShow());
    EXPECT_FALSE(adverts.inboxAdvertisementFestivalDataNotShow());  // it has no end
    EXPECT_FALSE(operation().inboxSurvey.isInboxSurveyCanShow());

    // This status names one flag. The lobby and reward flags of the comeback survey survive from
    // the first status, while the festival advert and the app advert's uid are gone because they
    // aren't repeated.
    status(R"("survey_popup_flag_20211216": 1)");
    EXPECT_TRUE(operation().survey.canShowComebackUserLobby());
    EXPECT_TRUE(operation().survey.canRewardComebackUser());
    EXPECT_TRUE(adverts.inboxAdvertisementFestivalDataNotShow());
    EXPECT_EQ(adverts.inboxAdvertisementAppDataUid(), -1);

    // Only a spin's reply opens the popup, and only once.
    play(2);
    EXPECT_TRUE(operation().survey.canShowComebackUserPopup());
    // The empty survey_status shows that the flag kept from earlier opens the popup, with the
    // spin's reply as the mere occasion. Opening it uses the flag up.
    operation().onBatchSpin(json::parse(R"({"survey_status": {}})"));
    play(2);
    step("expect popup comeback_user_popup");
    EXPECT_FALSE(operation().survey.canShowComebackUserPopup());
}

TEST_F(OperationTest, AComebackSurveyIsPaidOnceAlsoWhenItsWeekEndsWhileItIsOpen) {
    start({"activity on comeback_user"});
    // The second round takes the activity away while the popup is open and waits 15 seconds, yet
    // the answer must be paid as in the first. A new account after each round makes the survey
    // available again.
    for (const bool ends : {false, true}) {
        EXPECT_TRUE(operation().survey.canShowComebackUserLobby()) << "the login doesn't offer it";
        step("popup comeback_user_popup");
        if (ends) order("activity off comeback_user");
        play(ends ? 15 : 0);
        tapAndWait("line2.btn");
        EXPECT_FALSE(operation().survey.canShowComebackUserLobby());
        EXPECT_FALSE(operation().survey.canRewardComebackUser()) << "he could answer again";
        takePrize();
        step("account new");
        play(3);
    }
    EXPECT_EQ(sent("collect_survey_reward").size(), 2u);
}

TEST_F(OperationTest, TheInboxSurveyNeedsLevelTwentyAndResumesAfterARestart) {
    start({"level 19", "activity on survey_time"});
    EXPECT_FALSE(operation().inboxSurvey.isInboxSurveyCanShow());
    EXPECT_GE(gameServer().tables().calendar()["survey_time"]["level"].asInt(), 20) << "its card would lead to nothing";
    start({"level 20"});
    step("popup inbox_survey");
    tapAndWait("line3.btn");
    // The login in between drops the open popup, so the second question can appear right away only
    // if the answer 3 was stored. The record lists the tapped lines in order, hence [3,1] after
    // the next answer.
    start({});
    step("popup inbox_survey");
    EXPECT_TRUE(showsText("How often"));
    tapAndWait("line1.btn");
    EXPECT_EQ(json::write(InboxSurvey::getInboxSurveyRecord()), "[3,1]");
    tapAndWait("line1.btn");
    EXPECT_EQ(sent("collect_survey_reward").size(), 1u) << "the last answer hands it in";
    takePrize();

    order("level 20");
    step("account new");
    EXPECT_EQ(InboxSurvey::getInboxSurveyState(), 1) << "the next player answers on his own";
    EXPECT_TRUE(InboxSurvey::getInboxSurveyRecord().empty());
}

TEST_F(OperationTest, TheAppAdvertNamesThePlayerAndPaysAfterTheVisit) {
    start({"activity on survey_time app=1"});
    step("popup inbox");
    // The first tap opens the page and pays nothing yet; the same line pays after the next login.
    tapAndWait("line1.btn");
    EXPECT_NE(lastLink().find("/survey?survey=survey_20240204&uid="), std::string::npos) << lastLink();
    start({});  // he comes back from the page to a new login
    step("popup inbox");
    tapAndWait("line1.btn");
    takePrize();
    EXPECT_TRUE(operation().adverts.inboxAdvertisementAppDataNotShow());
    EXPECT_FALSE(operation().adverts.inboxAdvertisementFestivalDataNotShow());
}

TEST_F(OperationTest, TheInboxNoticeComesUntilThePlayerHasBeenThere) {
    const auto closeNotice = [this] {
        step("expect popup new_inbox_jumpup_popup");
        step("back");
        play(1);
    };
    start({"activity on new_inbox_jumpup"});
    closeNotice();
    start({});
    closeNotice();
    // Opening the inbox counts as the visit, but the notice still comes once more in this session.
    // The next login is the first without it.
    step("popup inbox");
    play(2);
    closeNotice();
    start({});
    EXPECT_TRUE(popups().isFree());
}

TEST_F(OperationTest, ASecondLiveShowLeavesTheFirst) {
    start({"activity on live_show"});
    // The list goes by position: null in the first place keeps the link the activity came with,
    // and the second place adds another.
    keepAlive(R"({"halloween_watch": [null, "https://ravo.example/other"]})");
    step("popup live_show_popup");
    tapAndWait("line1.btn");
    EXPECT_EQ(lastLink(), "https://ravo.example/live/1");
    tapAndWait("line2.btn");
    EXPECT_EQ(lastLink(), "https://ravo.example/other");
}

TEST_F(OperationTest, TheSpinupFarewellPaysOnceWithoutAPopup) {
    start({"activity on spinup_close", "repeat all"});
    step("popup spinup_close_popup");
    tapAndWait("btn_collect");
    EXPECT_TRUE(operation().isSpinupCloseCollected());
    EXPECT_TRUE(popups().isFree());
    step("expect ledger");
}

TEST_F(OperationTest, APCDealPrizeOfTheLoginIsShownAndNotCreditedAgain) {
    start({"activity on cloud_deal"});
    EXPECT_TRUE(StoreControl::getInstance().getPCDealData());
    start({"pc_deal elsewhere"});
    step("expect popup cloud_deal_collect");
    // The login's balance already includes the prize, so the button may not add it to the shown
    // coins; the next step would find them different from the account.
    tapAndWait("btn_ok");
    step("expect coins match");
    EXPECT_FALSE(StoreControl::getInstance().getPCDealData());
}

TEST_F(OperationTest, CommandsOnABadLine) {
    // Each entry gives a command, the orders that make it possible, and the call that sends it.
    // Where a prize is claimed, the orders also reset the record, share_bonus.next to 0 or
    // comeback_user.paid to {}, so an earlier claim doesn't stand in the way.
    walkCommands({{.command = "collect_fb_h5_share",
                   .orders = {"activity on share_bonus", "set share_bonus.next 0"},
                   .send = [] { operation().social.sendCollectFbShareReward(); }},
                  {.command = "collect_survey_reward",
                   .orders = {"activity on comeback_user", "set comeback_user.paid {}"},
                   .send = [] { surveys::sendCollectSurveyReward(); },
                   .fields = {"survey_type"}},
                  {.command = "refresh_survey_status",
                   .orders = {"activity on survey_time"},
                   .send = [] { surveys::sendRefreshSurveyStatus("survey_20240204"); },
                   .fields = {"survey_type"}}});
}

}
