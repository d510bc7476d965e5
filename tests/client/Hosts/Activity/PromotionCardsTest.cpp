// The rules of the festivals' and the standing promotions' cards. Each case is a new game that has heard one reply.

#include "engine/scene/Label.h"
#include "src/Absent/AmazingStampController.h"
#include "src/Absent/WeekendTournamentController.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivitySchedule.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"
#include "src/Systems/ActComps/BlindBox/ActivityComponent_BlindBox.h"
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"
#include "src/Systems/ActComps/Christmas/ActivityComponent_Christmas.h"
#include "src/Systems/ActComps/Coupon/ActivityComponent_Coupon.h"
#include "src/Systems/ActComps/EndlessDeal/ActivityComponent_EndlessDeal.h"
#include "src/Systems/ActComps/EndlessTrain/ActivityComponent_EndlessTrain.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/Halloween/ActivityComponent_Halloween.h"
#include "src/Systems/ActComps/HourPromotion/ActivityComponent_HourPromotion.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/ActComps/LuckyWinner/ActivityComponent_LuckyWinner.h"
#include "src/Systems/ActComps/ThanksGiving/ActivityComponent_ThanksGiving.h"
#include "src/Systems/ActComps/VersionFestival/ActivityComponent_VersionFestival.h"
#include "src/Systems/ActivityConfigs/ActivityConfigs.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace ravo::promotionCards {

namespace {

// Checks lobby cards through a table of cases: each names an activity, gives the reply the game
// hears, a question to ask and the text expected as the answer. For each row check builds a Game,
// which starts an app, swaps in recording subclasses of five controllers, schedules the activity
// and feeds the reply to the components and the store. The question functions then read the
// activity's entry or a card built from it and turn the result into short text. Two globals tie
// this together: script steers the subclasses, and done collects what a tap opened. Both are reset
// by Game's constructor, so only one Game should be in use at a time.
constexpr int64_t kNow = 1'000'000;

// The doubles append to it instead of overwriting, so a tap that opened two things would show both
// in the compared text. Game's constructor and tap clear it.
std::string done;  // what a tap has led to
// Read at the moment a double is asked, not copied into it. A case without a "script" makes the
// flag checks below answer false.
Value script;      // the case's reply, whose "script" also speaks for the absent modules

// Turns a request to open the store into text, for example "chips from c_21026 later as c_21026".
// The part after "as" is the activity name the lobby holds at that moment, so it appears only if
// the card recorded itself before it opened the store.
struct Shop : StoreControl {
    void showStoreDialog(const Value& options, Once<>) override {
        // The presence of is_chips decides here, not its value.
        done += fmt::format("{} from {}", options.has("is_chips") ? "chips" : "coins", options["from"].asText());
        // The delay is only noted. The double never waits for it, so a delayed opening is recorded
        // as soon as it is requested.
        if (options["delay"].asNumber() > 0) done += " later";
        const std::string entered(activityLobby().getEnterStoreActivityName());
        if (!entered.empty()) done += " as " + entered;
    }
    void showPiggyOffer(const Value& options, Once<>) override {
        done += fmt::format("bank {} {}", options["from"].asText(), options["from_supply"].asText());
    }
};
// Overrides only the two calls that end a tap. Questions about which coupons are held run the
// inherited code, so a case answers them through its reply, usually with holding().
struct Coupons : CouponController {
    void activateCoupon(std::string_view kind, const Value& options) override {
        // A request without a "from" is written as "-", which is how the expected texts tell a
        // missing source from a named one.
        done += fmt::format("use {} {} {}", kind, options["ctype"].asText(), options["from"].asText("-"));
    }
    void showActiveDialogs(std::string_view kind, std::string_view, const Value& activityId) override {
        done += fmt::format("list {} {}", kind, activityId.asText());
    }
};
struct Album : AmazingStampController {
    bool getNoviceEndStatus() const override { return script.has("novice"); }
};
struct Vault : ZorlexVaultControl {
    // A case without "style" owns no style at all, because a missing value equals no number. With
    // "style": 22 only that one is owned.
    bool isGetFreeStyleID(int style) const override { return script["style"] == style; }
    bool hadDownloadedHeaderFooterActivity() const override { return true; }
    void showZorlexDialog(const Value& options) override { done += "vault " + options["second_tab_index"].asText(); }
};
struct Tournament : WeekendTournamentController {
    bool isQualifyingCompetitions() const override { return script.has("qualifying"); }
    bool isPlayerInTournament() const override { return script.has("joined"); }
    void showWeekendTournamentDialog(const Value&) override { done += "tournament"; }
};

// The fold over the comma operator calls setData from left to right, once for each listed
// component, and each gets the whole reply and picks out its own fields.
template <class... Components>
void tell(const Value& reply) {
    (activity<Components>().setData(reply, FROM::LOGIN), ...);
}

/// The activity is scheduled for a week; "record" adds to its schedule record.
class Game {
public:
    // The order of the steps matters: script is filled before the doubles are installed, the
    // configs are loaded before the entry is looked up, and clock, level and language are set
    // before the schedule and the reply arrive, so that whatever computes from them on arrival
    // sees the case's values.
    Game(std::string_view name, std::string_view fields) {
        std::string error;
        // The doubled braces come out as one pair around the fields, so a case writes only the
        // inside of an object and "" becomes {}. Braces within the fields are untouched, since
        // they are an argument and not part of the format.
        const Value reply = json::parse(fmt::format("{{{}}}", fields), &error);
        // A slip in a case's JSON is reported here, next to its cause, and the run continues. The
        // ASSERT form cannot be used in a constructor, since it returns from the function.
        EXPECT_EQ(error, "");
        script = reply["script"];
        done.clear();
        loadActivityConfigs();
        _app.replace<Shop>();
        _app.replace<Coupons>();
        _app.replace<Album>();
        _app.replace<Vault>();
        _app.replace<Tournament>();
        // This rule answers for popups by noting the key and the source, then returns no dialog,
        // so nothing stays open. The key is copied into the closure because the string_view may
        // end with the call, while the closure is run later.
        popups().addPopupRule([](std::string_view key) {
            return Popup{[key = std::string(key)](const PopupData& data) -> Own<Dialog> {
                done += key + " " + data["from"].asText("-");
                return nullptr;
            }};
        });

        User& user = User::getInstance();
        // The user's times are in milliseconds and kNow is in seconds, hence the factor of 1000
        // here and on the next line. The server time and the local clock are stored together as a
        // pair taken at the same moment.
        user.serverTime2 = kNow * 1000;
        user.preLocalTime = _app.clock().now() * 1000;
        // Cases that say nothing about the player get level 30 and VIP level 1. A rule that
        // depends on either must name it in "script", as the level 8 cases do.
        user.level = static_cast<int>(script["level"].asInt(30));
        user.vip_level = static_cast<int>(script["vip"].asInt(1));
        if (script.has("language")) LanguageController::getInstance().setLanguageKey(script["language"].text());

        // The name must be in the registry, as the pointer is used unchecked from here on.
        entry = ActivityRegistry::getInstance().find(name);
        Value record = Value::map({{"type", entry->id()}, {"end_time", kNow + 7 * 86400}});
        // The case's record fields are laid over the defaults, so "end_time": 1 replaces the week
        // set above, and "tid" or "final_day" are added to it.
        for (const auto& [key, field] : reply["record"].fields()) record.set(key, field);
        const Value schedule = Value::map({{"activity", Value::list({record})}});
        ActivitySchedule::setActivityData(schedule);
        // The schedule is given twice, directly and as the reply's daily_config, so the components
        // hear the same record that the schedule already holds. The reply is copied first because
        // it is const.
        hear(Value(reply).set("daily_config", schedule));
    }

    // The constructor uses this for the first reply, and a test can call it again to send a later
    // one to the running game. It is static but works on the components and the store of the
    // current app, so a Game must exist.
    static void hear(const Value& reply) {
        tell<ActivityComponent_ACommon, ActivityComponent_BlindBox, ActivityComponent_Christmas,
             ActivityComponent_Coupon, ActivityComponent_EndlessDeal, ActivityComponent_EndlessTrain,
             ActivityComponent_Festival, ActivityComponent_Halloween, ActivityComponent_HourPromotion,
             ActivityComponent_Independence, ActivityComponent_LuckyWinner, ActivityComponent_ThanksGiving,
             ActivityComponent_VersionFestival>(reply);
        // Store data does not travel through setData: the store and the CBO component are each
        // handed the store_info part on their own.
        StoreControl::getInstance().updatePurchaseItems(reply["store_info"]);
        activity<ActivityComponent_CBO>().setStoreInfo(reply["store_info"]);
    }

    // The overlay owns the card, so the reference holds only as long as the card stays there. Each
    // call adds another card.
    LobbyCard& addCard() { return *_app.overlay().addChild(std::make_unique<LobbyCard>(entry->id())); }

    // Set in the constructor's body, after the configs are loaded. It has no value before that.
    const ActivityConfigEntry* entry;

private:
    // As a member, the app is built before the constructor's body runs, which needs it for the
    // doubles and the clock. It goes away with the Game, so the next case starts with a new one.
    App _app{{.draws = false}};
};

// ---- What a case asks ----

void collectNumbers(const Node& node, std::vector<std::string>& texts) {
    const auto* label = dynamic_cast<const Label*>(&node);
    // Takes only nodes named "label" whose text has a digit, so captions without numbers never
    // reach the expected text. The whole text is kept, as in "Worth $70".
    if (label && node.name() == "label" && label->text().find_first_of("0123456789") != std::string::npos)
        texts.push_back(label->text());
    // A node comes before its children and children come in their own order, which fixes the order
    // of the numbers in a text such as "1.4X 1.3X 1.6X".
    for (const Own<Node>& child : node.children()) collectNumbers(*child, texts);
}

// Joins with spaces and gives "" for a card without numbers. A label drawn twice is listed twice,
// which is how a leftover bar would show up.
std::string numbersOn(const LobbyCard& card) {
    std::vector<std::string> texts;
    collectNumbers(card, texts);
    return fmt::format("{}", fmt::join(texts, " "));
}

std::string numbers(Game& game) { return numbersOn(game.addCard()); }
std::string offered(Game& game) { return game.entry->enable_func() ? "yes" : "no"; }
// The entry's function says when to hide the card, so the answer is turned round. It is separate
// from offered: an activity can be on while its card is hidden.
std::string hasCard(Game& game) { return game.entry->no_show_lobby() ? "no" : "yes"; }
std::string buttonOn(Game& game) { return game.entry->buttonEnableFunc() ? "yes" : "no"; }
std::string lock(Game& game) { return std::to_string(game.entry->show_lock()); }
// Seconds left, counted from kNow: an end at 1000600 gives "600".
std::string endsIn(Game& game) { return std::to_string(game.entry->end_time() - kNow); }

std::string button(Game& game) {
    // An entry without buttonShowFunc has a button that is always shown, so only a set function
    // that returns false counts as hidden.
    if (game.entry->buttonShowFunc && !game.entry->buttonShowFunc()) return "hidden";
    const std::string key = game.entry->getStrFunc();
    // Drops the group before the first dot. For a key without a dot, find gives npos, and npos + 1
    // wraps to 0, so the whole key is returned.
    return key.substr(key.find('.') + 1);
}

/// The last one's folder and animation.
std::string clip(Game& game) {
    const std::vector<LobbyCardSpine> clips = game.entry->spineConfigFunc();
    // Must come before back(), which is undefined on an empty vector.
    if (clips.empty()) return "none";
    // Cuts the file name, and the next line keeps the last folder: "a/lobby/x.json" becomes
    // "a/lobby" and then "lobby".
    const std::string folder = clips.back().path.substr(0, clips.back().path.rfind('/'));
    return folder.substr(folder.rfind('/') + 1) + " " + clips.back().animationName;
}

// Only the file names are compared, in the order the entry lists them. An entry without sprites
// gives "".
std::string sprites(Game& game) {
    std::vector<std::string> files;
    for (const LobbyCardSprite& each : game.entry->showSpriteFunc())
        files.push_back(each.path.substr(each.path.rfind('/') + 1));
    return fmt::format("{}", fmt::join(files, " "));
}

// Calls the entry's touch function directly, without a card. Time runs before it so that anything
// that opens by itself has been noted and can be cleared, and again after it so that steps put off
// to a later frame are noted too.
std::string tap(Game& game) {
    app().play(0.1);
    done.clear();
    game.entry->touchFunc();
    app().play(0.1);
    return done;
}

// The question is a plain function pointer, so a lambda given here must not capture anything. The
// name and the expected text are views and must outlive the case, as string literals do.
struct Case {
    std::string_view name;
    std::string reply;
    std::string (*ask)(Game&);
    std::string_view expected;
};

// Every row gets its own Game, so rows cannot affect each other and may stand in any order. A
// mismatch prints the activity and its reply, and the remaining rows still run.
void check(const std::vector<Case>& cases) {
    for (const Case& each : cases) {
        Game game(each.name, each.reply);
        EXPECT_EQ(each.ask(game), each.expected) << each.name << ": " << each.reply;
    }
}

// Gives one field of a reply, not a whole object. Everything a case needs from the store goes into
// a single call, since a second call would repeat the store_info key.
std::string inStore(std::string_view fields) { return fmt::format(R"("store_info": {{{}}})", fields); }

// Lists coupons by kind, each with the same number as cid and type and with a ratio of 30. That 30
// is the source of "-30%" on the store_prize_cut card.
std::string holding(std::initializer_list<std::pair<std::string_view, int>> coupons) {
    Value byKind = Value::map();
    for (const auto& [kind, type] : coupons)
        byKind.edit(kind).push(Value::map({{"cid", type}, {"type", type}, {"ratio", 30}}));
    return inStore(R"("coupons": )" + json::write(byKind));
}

}

TEST(PromotionCardsTest, EachCardWritesItsBonusInItsOwnForm) {
    // 125 percent more is a factor of 1 + 125 / 100 = 2.25. One card cuts this to "2.2X" and
    // another writes "2.25X".
    const std::string sale = inStore(R"("activity_promotion": {"percent": 125})");
    // The ratio sits in the third element, so the two empty ones before it are needed to keep its
    // position.
    const std::string booster = inStore(R"("cbo_deluxe": [{}, {}, {"balloon_bonus_ratio": 50}])");
    // The three ratios differ so that the expected "1.4X 1.3X 1.6X" proves which label reads
    // which: chips, bank, store.
    const std::string festival = R"("festival_coupon": {"store_ratio": 60, "chip_ratio": 40, "bank_ratio": 30})";
    // Holding the coupon is what makes this card show a number; the value comes from
    // abtest_multi_coupon and not from the coupon's own ratio of 30.
    const std::string discount = holding({{"multi_store", 70}});
    const std::string pass = inStore(R"("thanksgiving_pass_pay_item": {"value": 9.99})");
    // The rows without a reply fix what each card writes when it knows no bonus, which differs
    // between "0X", "1X", "0" and a constant "10X". The pass rows differ too: one never shows its
    // price, and the other shows it until the pass is paid for.
    check({
        {"canada_day", sale, numbers, "2.2X"},
        {"canada_day", "", numbers, "0X"},
        {"mom_day_sale", sale, numbers, "2.25X"},
        {"mom_day_sale", "", numbers, "1X"},
        {"oktoberfest", "", numbers, "0"},
        {"2020_bonus", "", numbers, "10X"},
        {"emerald_zorlex", inStore(R"("emerald_promotion": {"percent": 200})"), numbers, "3X"},
        {"generic_cbo", booster, numbers, "50%"},
        {"birthday_cbo", booster, numbers, "1.5X"},
        {"money_bank_coupon", R"("festival_bank_coupon": {"ratio": 155})", numbers, "2.5X"},
        {"store_coupon_3", R"("general_coupon": {"ratio": 100})", numbers, "2X"},
        {"store_coupon_3", festival, numbers, "1.6X"},
        {"oktoberfest_coupon", festival, numbers, "1.4X 1.3X 1.6X"},
        {"store_coupon_discount", discount + R"(, "abtest_multi_coupon": {"ratio_list": [200]})", numbers, "3X"},
        {"store_coupon_discount", discount + R"(, "abtest_multi_coupon": {"max_discount": 50})", numbers, "1.5X"},
        {"store_coupon_discount", R"("abtest_multi_coupon": {"max_discount": 50})", numbers, ""},
        {"store_prize_cut", holding({{"store_discount", 5}}), numbers, "-30%"},
        {"badge_moneybank", inStore(R"("piggy_bank": {"percent": 150})"), numbers, "2.5X"},
        {"lobby_style", "", numbers, ""},
        {"lobby_style", inStore(R"("promotion": {"end_ts": 2000000, "price": 4.99, "offer": 1})"), numbers,
         "$99.99 $4.99"},
        {"halloween_pass", inStore(R"("activities": {"60019": {"data": {"price": 9.99}}})"), numbers, ""},
        {"thanksgiving_pass", pass, numbers, "$9.99"},
        {"thanksgiving_pass", pass + R"(, "thanksgiving_pass_status": {"pay": 1})", numbers, ""},
    });
}

TEST(PromotionCardsTest, TapsLeadToTheStoreTheBankACouponOrAPopup) {
    // Most coupon rows come in pairs: with a fitting coupon the tap uses it or opens a popup, and
    // without one it leads to the store. The type matters as well as the kind: for
    // balloon_fiesta_coupon, piggy 74 is used at once, while piggy 76 opens the list. When
    // birthday_coupon finds both of its coupons, the popup wins over using the bank one. A hidden
    // button does not stop the tap, as the tournament rows show.
    check({
        {"c_21026", "", tap, "chips from c_21026 later as c_21026"},
        {"april_fools_day", "", tap, "coins from april_fools_day_lobby as april_fools_day"},
        {"mom_day_sale", "", tap, "coins from lobby_ad"},
        {"badge_moneybank", "", tap, "bank 60001 lobby_l"},
        {"store_coupon", holding({{"store", 62}, {"multi_store", 83}}), tap, "use store 62 -"},
        {"st_patrick_coupon", holding({{"multi_store", 82}}), button, "redeem"},
        {"st_patrick_coupon", holding({{"multi_store", 82}}), tap, "use multi_store 82 -"},
        {"st_patrick_coupon", "", tap, "coins from 21098"},
        {"balloon_fiesta_coupon", holding({{"piggy", 74}}), tap, "use piggy 74 lobbydisplay"},
        {"balloon_fiesta_coupon", holding({{"piggy", 76}}), tap, "list piggy 21104"},
        {"balloon_fiesta_coupon", holding({{"piggy", 76}}), button, "open_now"},
        {"christmas_coupon", holding({{"multi_store", 78}}), tap, "use multi_store 78 lobbydisplay"},
        {"australia_day_coupon", "", tap, ""},
        {"birthday_coupon", holding({{"store", 41}, {"piggy", 42}}), tap, "birthday_coupon_popup lobby_h"},
        {"birthday_coupon", holding({{"piggy", 42}}), tap, "use piggy 42 lobby_h"},
        {"birthday_coupon", "", tap, "coins from birthday_coupon_lobby as birthday_coupon"},
        {"labor_day_coupon", R"("festival_coupon21020": {"index": 3})", tap, "labor_day_coupon_popup lobby_ad"},
        {"labor_day_coupon", "", tap, "coins from lobby_ad"},
        {"emerald_coupon", "", tap, "emerald_coupon_popup lobby_h"},
        {"stamp_coupon", holding({{"store_stamp", 1000}}), tap, "stamp_coupon_popup lobby"},
        {"stamp_coupon", "", tap, "coins from lobby"},
        {"badge_coupon", holding({{"multi_store", 87}}), button, "redeem"},
        {"badge_coupon", holding({{"multi_store", 87}}), tap, "use multi_store 87 -"},
        {"badge_coupon", holding({{"store", 34}}), button, "redeem"},
        {"badge_coupon", "", tap, "coins from 20067"},
        {"c_21101", R"("record": {"tid": 2}, "script": {"style": 22})", tap, "vault 2"},
        {"c_21101", R"("record": {"tid": 2}, "script": {"style": 22})", button, "more_styles"},
        {"c_21101", R"("record": {"tid": 2})", button, "get_now"},
        {"c_21101", R"("record": {"tid": 3}, "script": {"style": 22})", tap, "c_21101_popup -"},
        {"c_21101", R"("record": {"tid": 3}, "script": {"style": 22})", button, "get_coins"},
        {"weekend_tournament_display", R"("script": {"joined": true})", button, "hidden"},
        {"weekend_tournament_display", R"("script": {"joined": true})", tap, "tournament"},
        {"weekend_tournament_display", R"("script": {"joined": true, "qualifying": true})", button, "lets_go"},
        {"halloween_pass", "", button, "get_now"},
        {"halloween_pass", R"("halloween_pass_status": {"pay": 1})", button, "lets_go"},
        {"thanksgiving_pass", "", button, "unlock"},
        {"thanksgiving_pass", R"("thanksgiving_pass_status": {"pay": 1})", button, "lets_go"},
    });
}

TEST(PromotionCardsTest, AnOfferLastsUntilAllOfItIsTaken) {
    // One of the two entries is still 0, so the deal is not fully collected. The same reply is
    // offered to two activities that differ in the level and novice status they accept.
    const std::string onePlusOne = R"("one_plus_one_deal": {"collect_list": [1, 0]})";
    const std::string twoFree = R"("labor_day": {"activity_id": 24009, "prize_type": "atw", "collect_list": [1, 0]})";
    // Nothing is left in reward_info, but a stage prize is uncollected. c_21099 ends at this
    // point, while endless_train goes on until that prize is collected as well.
    const std::string emptyTrain = R"("endless_train": {"reward_info": [], "stage_prize": [{"collect": 0}]})";
    // Left open on purpose: each case adds current_star and the closing brace. Only the prize at
    // 20 is uncollected, and the keys are out of numeric order. The button is on at 12 stars and
    // off at 20.
    const std::string stars = R"("endless_promotion_deluxe": {"star_prize_collected": {"5": 1, "20": 0, "10": 1},)";
    // One reply for two activities: with the novice flag set, pinball_madness is off and
    // multi_madness is on.
    const std::string novicePinball = R"("pinball_madness": {"reward_board": [1]}, "script": {"novice": true})";
    // Ends after "index": so that each case supplies the day and the closing brace. Day 27 is
    // unsigned and day 28 signed, so the offer stands on 26 and 27 and is gone on 28.
    const std::string countdown = R"("christmas_countdown_sign_info": {"sign_record": {"27": 0, "28": 1}, "index": )";
    const std::string withdrawn = inStore(R"("time_limited_deal_info": {"user_status": 2})");
    // The schedule record ended long ago, at 1, but the deal carries its own end. The expected 600
    // shows that the deal's end is the one used: 1000600 - 1000000.
    const std::string lateDeal =
        R"("record": {"end_time": 1}, )" + inStore(R"("time_limited_deal_info": {"end_ts": 1000600})");
    // Rows with an empty reply show which offers need a record before they appear:
    // black_five_combination_promotion is on without one, while c_21085 and pick_one are not. Some
    // records are also checked for content, as with multi_madness, which is off when the season is
    // "other".
    check({
        {"black_five_combination_promotion", "", offered, "yes"},
        {"black_five_combination_promotion", R"("black_friday_promotion_info": {"purchase_times": 3})", offered, "no"},
        {"new_year_combination_promotion",
         R"("black_friday_promotion_info": {"purchase_times": 3, "disconnect": [{}]})", offered, "yes"},
        {"c_21085", "", offered, "no"},
        {"c_21085", R"("labor_day": {"activity_id": 21085, "purchase_flag": 0})", offered, "yes"},
        {"c_21084", onePlusOne, offered, "yes"},
        {"c_21084", onePlusOne + R"(, "script": {"level": 8})", offered, "no"},
        {"one_plus_one_free_v2", onePlusOne + R"(, "script": {"level": 8})", offered, "yes"},
        {"one_plus_one_free_v2", onePlusOne + R"(, "script": {"novice": true})", offered, "no"},
        {"one_plus_one_free_v2", R"("one_plus_one_deal": {"prize_type": "byd"})", lock, "25"},
        {"buy_one_get_two_free", twoFree, offered, "yes"},
        {"buy_one_get_two_free", twoFree, lock, "12"},
        {"buy_one_get_two_free", R"("labor_day": {"activity_id": 24009, "collect_list": []})", offered, "no"},
        {"c_21099", "", offered, "yes"},
        {"c_21099", emptyTrain, offered, "no"},
        {"endless_train", emptyTrain, offered, "yes"},
        {"endless_train", R"("endless_train": {"reward_info": [], "stage_prize": [{"collect": 1}]})", offered, "no"},
        {"endless_deal", R"("endless_promotion": {"store_list": []})", offered, "yes"},
        {"endless_sales", R"("endless_promotion": {"store_list": []})", offered, "no"},
        {"c_21096", stars + R"("current_star": 12})", buttonOn, "yes"},
        {"c_21096", stars + R"("current_star": 20})", buttonOn, "no"},
        {"pinball_madness", novicePinball, offered, "no"},
        {"multi_madness", novicePinball, offered, "yes"},
        {"multi_madness", R"("pinball_madness": {"reward_board": [1], "season": "other"})", offered, "no"},
        {"multi_madness", "", offered, "no"},
        {"pick_one", "", offered, "no"},
        {"pick_one", R"("pick_one_sales": {"purchase_flag": 0})", offered, "yes"},
        {"multi_share_invite", "", offered, "yes"},
        {"multi_share_invite2", "", offered, "no"},
        {"limited_time_promotion", withdrawn, offered, "no"},
        {"limited_time_promotion", lateDeal, endsIn, "600"},
        {"coin_booster_offer", inStore(R"("dreamy_deals": {"index": 4})"), hasCard, "yes"},
        {"coin_booster_offer", inStore(R"("dreamy_deals": {"index": 5})"), hasCard, "no"},
        {"oktoberfest_coupon", holding({{"piggy", 61}}), hasCard, "yes"},
        {"oktoberfest_coupon", holding({{"piggy", 42}}), hasCard, "no"},
        {"christmas_countdown", "", offered, "no"},
        {"christmas_countdown", countdown + "26}", offered, "yes"},
        {"christmas_countdown", countdown + "27}", offered, "yes"},
        {"christmas_countdown", countdown + "28}", offered, "no"},
    });
}

TEST(PromotionCardsTest, TheTwoCheckInsPlayDifferentClipsAndLeaveWithTheDaysPrize) {
    // Builds a bought check-in. today_ts lies 50 seconds ahead of kNow when the day's prize is
    // taken and 50 seconds behind when the next one is due, so the two states fall on either side
    // of the present.
    const auto bought = [](std::string_view key, int id, int prizes, bool isTaken) {
        return fmt::format(R"("{}": {{"activity_id": {}, "is_active": 1, "prize_index": {}, "today_ts": {}}})", key, id,
                           prizes, isTaken ? kNow + 50 : kNow - 50);
    };
    // The two check-ins read different fields and ids, so a purchase of one must leave the other
    // unchanged. The last row below proves it: four_hours_to_check_in still says "get_now" after a
    // festival purchase.
    const auto festival = [&](int prizes, bool isTaken) {
        return bought("hour_promotion_info", 21088, prizes, isTaken);
    };
    const auto standing = [&](int prizes, bool isTaken) { return bought("daily_sign_info", 20093, prizes, isTaken); };
    // Both values stand in one store_info, so each card must pick its own: 70 for one and 90 for
    // the other.
    const std::string worths = inStore(R"("hour_promotion": {"reward_value": 70}, "daily_sign": {"reward_value": 90})");
    // With seven prizes and the last one taken, pay_to_sign_in hides its card but is still
    // offered; once that day has passed it is no longer offered. four_hours_to_check_in hides its
    // card whenever the day's prize is taken, here after only two.
    check({
        {"pay_to_sign_in", worths, numbers, "Worth $70"},
        {"pay_to_sign_in", "", clip, "lobby animation2"},
        {"pay_to_sign_in", festival(6, false), clip, "lobby animation1"},
        {"pay_to_sign_in", festival(6, false), hasCard, "yes"},
        {"pay_to_sign_in", festival(7, true), hasCard, "no"},
        {"pay_to_sign_in", festival(7, true), offered, "yes"},
        {"pay_to_sign_in", festival(7, false), offered, "no"},
        {"four_hours_to_check_in", worths, numbers, "Worth $90"},
        {"four_hours_to_check_in", worths + "," + standing(2, false), numbers, ""},
        {"four_hours_to_check_in", standing(2, false), clip, "lobby animation2"},
        {"four_hours_to_check_in", standing(2, true), clip, "lobby animation1"},
        {"four_hours_to_check_in", standing(2, true), hasCard, "no"},
        {"four_hours_to_check_in", standing(2, false), button, "redeem"},
        {"four_hours_to_check_in", festival(2, false), button, "get_now"},
    });
}

TEST(PromotionCardsTest, ArtFollowsPrizeTypeLanguageLevelAndTime) {
    const auto threeAndOne = [](std::string_view fields) {
        return fmt::format(R"("independence_day_promotion_info": {{{}}})", fields);
    };
    // Rows for one activity change one thing at a time, so a different clip or file can be traced
    // to it. The end times test both sides of one day, 86400 seconds after kNow: summer_five_three
    // shows its last-day art at exactly one day, while birthday_challenge needs less than a day.
    // VIP levels 6 and 7 give the same two files. An unexpected prize type may leave no clip, as
    // "coins" does for bonus_winner.
    check({
        {"three_stage_promotion", "", clip, "bg_display animation6"},
        {"three_stage_promotion", R"("three_buy_three_free_status": {"prize_type": "stamp"})", clip,
         "bg_display animation1"},
        {"three_stage_promotion", R"("three_buy_three_free_status": {"prize_type": "stamp", "r_level": 2})", clip,
         "bg_display animation2"},
        {"three_and_one_for_free", "", clip, "lobby_prize animation8"},
        {"three_and_one_for_free", threeAndOne(R"("prize_type": "base", "r_level": 1)"), clip,
         "lobby_prize animation3"},
        {"three_and_one_for_free", threeAndOne(R"("prize_type": "byd", "r_level": 1)"), clip, "lobby_prize animation4"},
        {"bonus_winner", R"("lucky_winner20007": {"prize_type": "base"})", clip, "bg_display animation3"},
        {"bonus_winner", R"("lucky_winner20007": {"prize_type": "coins"})", clip, "none"},
        {"one_plus_one_free_v2", R"("one_plus_one_deal": {"prize_type": "atw"})", clip, "lobby_byd animation2"},
        {"zorlex_matrix", R"("zorlex_matrix24003": {"prize_type": "byd"})", clip, "bg_display animation3"},
        {"spinup_stamp", R"("spin_up_prize_type": "byd")", clip, "bg_display animation2"},
        {"april_fools_day", R"("script": {"language": "German"})", clip, "bg animation4"},
        {"april_fools_day", R"("script": {"language": "Chinese"})", sprites, "ch.png"},
        {"endless_deluxe_common", R"("script": {"language": "German"})", clip, "bg_display animation3"},
        {"status_boost", R"("script": {"vip": 6})", sprites, "20035_ad_vip07.png 20035_ad_vip007.png"},
        {"status_boost", R"("script": {"vip": 7})", sprites, "20035_ad_vip07.png 20035_ad_vip007.png"},
        {"summer_five_three", R"("record": {"end_time": 1086400})", sprites, "final_lobby.png"},
        {"summer_five_three", R"("record": {"end_time": 1086401})", sprites, ""},
        {"birthday_challenge", R"("record": {"end_time": 1086400})", sprites, ""},
        {"birthday_challenge", R"("record": {"end_time": 1086399})", sprites, "stpatricks_lobby_lbl01.png"},
        {"level_rush", "", sprites, "title_v.png"},
        {"level_rush", R"("record": {"final_day": 1})", sprites, "final_day_tag_v.png"},
    });
}

TEST(PromotionCardsTest, TheTrailsCountFollowsItsRecordAndARefreshLeavesOneBar) {
    const auto points = [](int current, int target) {
        return fmt::format(R"("independence_challenge": {{"current_points": {}, "target_points": {}}})", current,
                           target);
    };
    // No bar is drawn when the count has passed its target, nor when the target is 0.
    check({{"independence_day_push", points(9, 8), numbers, ""}, {"independence_day_push", points(0, 0), numbers, ""}});

    Game game("independence_day_push", points(3, 8));
    LobbyCard& card = game.addCard();
    // A refresh that added a bar without removing the old one would read "3/8 3/8" here.
    card.refresh({.refreshSpine = true});
    EXPECT_EQ(numbersOn(card), "3/8");
    // This reply reaches the card that is already on screen. The card does not have to change at
    // once: 3.1 seconds of play are allowed before the new count is read.
    Game::hear(json::parse("{" + points(5, 8) + "}"));
    app().play(3.1);
    EXPECT_EQ(numbersOn(card), "5/8");
    // Reaching the target removes the bar, where 5 of 8 only changed its text.
    Game::hear(json::parse("{" + points(8, 8) + "}"));
    app().play(3.1);
    EXPECT_EQ(numbersOn(card), "");
}

TEST(PromotionCardsTest, PickOneShowsTwoPrizesOfItsThirdOfferAndNoChips) {
    // Captures nothing, so it can be used as a case's question. It lists the nodes on the card
    // whose names match a known reward kind.
    const auto icons = [](Game& game) {
        std::vector<std::string> kinds;
        // A std::function, because the lambda calls itself by name. It refers to kinds and to
        // itself, so it must not outlive this call.
        const std::function<void(const Node&)> collect = [&](const Node& node) {
            if (std::ranges::count(rewardKinds(), node.name(), &RewardKind::name)) kinds.emplace_back(node.name());
            for (const Own<Node>& child : node.children()) collect(*child);
        };
        collect(game.addCard());
        return fmt::format("{}", fmt::join(kinds, " "));
    };
    // The two empty offers put the prize in third place. The text opens braces that the "}]}" at
    // the end closes.
    const auto third = [](const std::string& prize) {
        return inStore(R"("pick_one_sales": {"item_list": [{}, {}, {"pick_one_prize": )" + prize + "}]}");
    };
    // Chips and base_coins give no icon. In the second row chips are skipped, not counted, so the
    // two places go to vip_point and double_xp, and speedy is left out.
    check({{"pick_one", third(R"({"base_coins": 9, "chips": 5})"), icons, ""},
           {"pick_one", third(R"({"chips": 5, "vip_point": 1, "double_xp": 60, "speedy": 60})"), icons,
            "vip_point double_xp"}});
}

// The card is built before the multiplier is known and shows "0X". Setting the value changes the
// same card at once, with no time played and no new card.
TEST(PromotionCardsTest, TheYearEndCardShowsTheMultiplierThatComesLater) {
    Game game("vip_reset", "");
    const LobbyCard& card = game.addCard();
    EXPECT_EQ(numbersOn(card), "0X");
    VipDetailControl::getInstance().setVipNewValue(json::parse(R"({"vip_2023": {"vip_lastm_mul": 3}})"));
    EXPECT_EQ(numbersOn(card), "3X");
}

TEST(PromotionCardsTest, ASkinsIdCannotLeadOutOfItsFolder) {
    // Filling in the bare placeholder gives the activity's folder alone, which makes the skin's
    // part easy to compare.
    const auto folder = [](Game& game) { return fillActivityPath(*game.entry, "{package}"); };
    // The tid counts only as a number: 3 leads to f3, and text that is not a number leads to f0
    // instead of becoming part of the path.
    check({{"c_21094", R"("record": {"tid": 3})", folder, "ac_dir/c_21094/f3"},
           {"c_21094", R"("record": {"tid": "../../x"})", folder, "ac_dir/c_21094/f0"}});
}

}
