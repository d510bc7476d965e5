#pragma once
// An activity's popup as data. A component names its rows in load(); PlainPopup draws them. docs/activities.md.
//
//   addPlainPopup({.key = "balloon_challenge_popup",
//                  .fill = [this](PlainPage& page) {
//                      page.progress = {_record["count"].asNumber(), _record["target"].asNumber()};
//                      page.prize = _record["prize"];
//                      page.buttons = {isFull() ? plain::collect([this] { sendCollect(); }) : plain::play()};
//                  },
//                  .pays = {{"collect_balloon", "balloon_prize"}}});

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Hosts/Activity/ActivityLook.h"
#include "src/UI/UIComponent/LanguageLabel.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

class ActivityBaseDialog;
class PrizeBoard;

/// A call that may take the open popup, for its data and its shortcuts: [](ActivityBaseDialog& popup) {...}, or []
/// {...}.
class PlainCall : public std::function<void(ActivityBaseDialog&)> {
public:
    using function::function;
    template <std::invocable F>
    PlainCall(F call) : function([call = std::move(call)](ActivityBaseDialog&) { call(); }) {}
};

struct PlainPurchase {
    std::string tag;               ///< of the receipt; left out: TAG_BUY_BLAST
    Value param;                   ///< goes to the server with the receipt
    std::function<void()> bought;  ///< verified; the popup may be gone by then
    std::function<void()> beforeResult;
    bool stays = false;    ///< the popup stays open after the purchase
    bool repeats = false;  ///< for sale also while an earlier one is not booked yet
};

/// Made by the functions of `plain`, below.
struct PlainButton {
    enum class Then { Stay, Close, Play, Store, Buy };
    std::string name;  ///< of its node; in a line it is "btn"
    LanguageText text;
    PlainCall tap;
    Then then = Then::Stay;
    bool enabled = true, pink = false;
    bool paidFor = false;   ///< gray, also in a line, which else leaves out what can't be tapped
    bool collects = false;  ///< the prize that shows beside it
    int64_t number = 0;     ///< Play: the slot, 0 for the activity's own. Buy: the store id
    PlainPurchase purchase;
    Value brings;  ///< {coins, vip_point} of the purchase itself. Those that the prize beside it lacks, the popup adds

    PlainButton onlyIf(bool isEnabled) const;  ///< otherwise gray
    PlainButton closing() const;               ///< the popup closes after the tap
    PlainButton saying(LanguageText words) const;
    PlainButton after(PlainCall first) const;  ///< for play, store, buy and ok: runs first
};

struct PlainProgress {
    double value = 0, target = 0;  ///< no bar without a target
    const char* unit = nullptr;    ///< what it counts: key of a text with places for both. Lines say it themselves
};

/// A mission, a step of a track, a rank, one of several offers.
struct PlainLine {
    LanguageText text;
    std::optional<ActivityLook> look;  ///< its motif stands before the text
    PlainProgress progress;
    Value prize;
    std::optional<PlainButton> button;
    bool done = false;    ///< a check mark in the button's place
    bool locked = false;  ///< a lock there
    bool lit = false;     ///< on gold: the player's own rank, the paid track
    std::string score;    ///< of a rank: at the right end
};

/// A cell of a grid: something to pick, a day of a check-in, a wedge of a wheel.
struct PlainChoice {
    LanguageText text;  ///< left out: the prize's amount
    Value prize;        ///< as icons
    std::string icon;   ///< without a prize: a kit icon; left out: "gift"
    PlainCall tap;      ///< left out: it only shows
    bool done = false, locked = false, lit = false;
    bool closes = false;
    bool textIsAmount = false;  ///< the icon then has no count of its own
    int64_t won = 0;            ///< how often a game of chance has hit it; without a board it is lit
};

/// What the popup shows now, from the top down. All of it may be left out.
struct PlainPage {
    Value data;            ///< given: the opener's
    std::string activity;  ///< given: the skin that plays

    LanguageText title;     ///< in place of the look's
    LanguageText headline;  ///< large and gold: "+150%"
    LanguageText text;
    Value prize;  ///< as icons; `coins` and `chips` are amounts, and `win` goes before `coins`
    PlainProgress progress;
    std::vector<PlainChoice> choices;  ///< "choice1" ...
    std::vector<PlainLine> lines;      ///< "line1" ...; they scroll
    std::vector<PlainButton> buttons;  ///< at most three. With nothing to tap: Play where there is a slot, else OK
    bool closed = false;               ///< nothing is left to show: the popup closes, or does not open
    bool done = false;                 ///< see finish
    bool asks = false;                 ///< the player decides something: closing the popup presses no COLLECT

    /// An offer {item_id, price, coins, ...}: its prize, unless the page has one, and its buy button.
    void sell(const Value& offer, PlainPurchase purchase = {});
    /// A game of chance: its prizes as choices, of which one may be `won`. Without them if that one is not on the list,
    /// which follows his bets.
    void addDraw(const Value& prizes, const Value& won = {});
    /// Nothing is left today. The page says so, and until there is something again the lobby has no card for it.
    void finish(LanguageText words = {"HOLIDAYS.all_collected"});
    bool hasAllDone() const;  ///< it has lines or choices, and nothing is left in them
};

/// A reply whose prize no handler credits. It is shown and paid once, whatever has become of the popup.
struct PlainPayment {
    std::string command;
    std::string field;  ///< of the prize in the reply, "a.b" for a nested one; empty: the reply itself
    std::function<void(const Value& reply)> collected;  ///< when the player has taken it
};

struct PlainRow {
    std::string key;  ///< the popup key
    /// Whose look, time and slot it has: the first that can play. Left out: the activity that the key begins with.
    std::vector<std::string> activities;
    std::optional<ActivityLook> look;  ///< for a popup that has no activity; its title is a language key
    /// Only reads. It runs on opening, after each tap and event, and once a second.
    std::function<void(PlainPage& page)> fill;
    std::vector<std::string> refreshOn, closeOn;  ///< events, of the game's bus or the centre's
    std::vector<PlainPayment> pays;
    std::function<int64_t()> timeLeft;  ///< seconds, in place of the activity's; negative: no clock
    bool outlasts = false;              ///< opens and stays open when the time is over
    PlainCall onOpen, onClose;          ///< onClose comes before the opener's callback
    std::function<Own<Node>(ActivityBaseDialog& popup)> motif;  ///< in place of the look's, as large: 330 x 330
    /// Plays a game of chance: it shows the page's choices in place of the grid, and moves to those that are `won`.
    std::function<Own<PrizeBoard>()> board;
    /// A node of the component's own, at most 520 x 70 around its origin, above the buttons. Made once.
    std::function<Own<Node>(ActivityBaseDialog& popup)> extra;
};

void addPlainPopup(PlainRow row);
void addPlainPopups(std::initializer_list<std::string_view> keys, const PlainRow& row);  ///< one row for several skins
void addPlainPayment(PlainPayment payment);                                              ///< without a popup

namespace plain {

LanguageText words(std::string text);  ///< the same in every language: a number, a player's name
/// What is said when nothing more comes today. An activity's last day has no tomorrow.
LanguageText moreTomorrow(std::string_view activity, LanguageText tomorrow = {"PLAIN_POPUP.come_back_tomorrow"},
                          LanguageText lastDay = {"PLAIN_POPUP.last_day"});
/// For an activity that counts the spins of one slot: the rules there, and elsewhere the way to that slot.
LanguageText spinRules(std::string_view activity, LanguageText rules);

PlainButton button(std::string name, LanguageText text, PlainCall tap);  ///< the popup stays open
PlainButton collect(PlainCall tap);                                      ///< "btn_collect"
PlainButton ok();                                                        ///< "btn_ok": closes
PlainButton play(int themeId = 0);                                       ///< "btn_play": closes and enters the slot
PlainButton store();                                                     ///< "btn_store": closes and opens the store
PlainButton bank();                                                      ///< "btn_bank": the same for the money bank
/// "btn_buy", for {item_id, price, coins}. Gray from the payment until the purchase is booked.
PlainButton buy(const Value& offer, PlainPurchase purchase = {});

/// A tap that costs emeralds. Who has too few is led to the store's, and finds the popup again behind it.
PlainCall spendEmeralds(const Value& price, PlainCall spend);
PlainButton emeralds(std::string name, const Value& price, PlainCall spend);  ///< "20 EMERALDS"

/// A player's place in a ranking, from 1.
PlainLine rank(int64_t place, std::string_view name, double score, bool isOwn);

/// A row's `fill` for a popup that shows the prize in its data (the field, or the data itself) with one button. Without
/// `collect` that is OK.
std::function<void(PlainPage&)> showPrize(std::string field = {}, PlainCall collect = {});

}

class PlainRows : public Single<PlainRows> {
public:
    void add(PlainRow row);
    void addPayment(PlainPayment payment);
    const PlainRow* find(std::string_view key) const;
    const std::map<std::string, PlainRow, std::less<>>& rows() const { return _rows; }

private:
    std::map<std::string, PlainRow, std::less<>> _rows;
    std::vector<std::pair<std::string, std::string>> _paid;  // command and field: skins share theirs
};

}
