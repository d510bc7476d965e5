/*
 * Counts a win up in the window below the reels and reports when that is over. roll() starts it,
 * update() moves the number and then waits out the rest, and finish() writes the full sum and
 * passes the end on. A new text, number or win goes through finish() first, so the end of the one
 * before is reported before it is replaced. What shows is kept in _shown or _text, from which
 * redraw() fills a new layout.
 */
#include "src/Hosts/Theme/View/WinMeter.h"

#include "engine/scene/Label.h"
#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

constexpr double kFaster = 0.4;       // of the usual time, in quick auto spin
constexpr double kTickEvery = 0.1;    // seconds
constexpr double kOfferPatience = 5;  // seconds for which automatic spins wait for an answer to the video's offer
constexpr float kMargin = 124;        // the frame's round ends, and the flame of the missions

/// How long a win counts, by its multiple of the bet.
double countingTime(double multiple) {
    // Below BigWin::kFrom the time grows evenly: a win of twice the bet takes 0.5 + 0.2 * 2 = 0.9
    // seconds. From there on it is 4 seconds and 1.8 more per doubling, so four times kFrom takes
    // 7.6, up to the limit of 15.
    constexpr double kShortest = 0.5, kEach = 0.2, kBig = 4, kDoubled = 1.8, kLongest = 15;
    if (multiple < BigWin::kFrom) return kShortest + kEach * multiple;
    return std::min(kLongest, kBig + kDoubled * std::log2(multiple / BigWin::kFrom));
}

}

Node* WinMeter::part(std::string_view name) const { return node().item(fmt::format("root.win.{}", name)); }

float WinMeter::width() const {
    const Node* window = node().item("root.win");
    return window ? window->size().width - kMargin : 0;
}

void WinMeter::showText(LanguageText text) {
    finish();
    _shown.reset();
    _text = std::move(text);
    redraw();
}

void WinMeter::setTitle(LanguageText title) {
    ctorUIComponent<LanguageLabel>(part("label_title")).setStringConfig(std::move(title));
}

void WinMeter::show(double coins) {
    finish();
    count(coins);
}

void WinMeter::count(double coins) {
    _shown = coins;
    redraw();
}

void WinMeter::redraw() {
    for (const char* number : {"label", "label_title"}) libUI::setNodeVisible(part(number), _shown.has_value());
    libUI::setNodeVisible(part("label_text"), !_shown);
    if (!_shown) {
        ctorUIComponent<LanguageLabel>(part("label_text")).setOriginMaxWidth(width()).setStringConfig(_text);
    } else if (auto* label = dynamic_cast<Label*>(part("label"))) {
        label->setText(COIN_PARSER(*_shown));
        shrinkLabel(label, width(), 1);
    }
}

void WinMeter::roll(const ThemeFooter::Win& win, Once<> onEnd) {
    finish();
    const double multiple = win.totalBet > 0 ? win.coins / win.totalBet : 0;
    const double speed = win.faster ? kFaster : 1;
    const bool big = multiple >= BigWin::kFrom;
    // The number stands there already, so it gets no counting time, only the rest. A big win
    // counts all the same, for its show.
    const bool known = !big && _shown == win.start + win.coins;  // the sum of free games has been counted already
    _roll.emplace(Roll{.win = win,
                       .seconds = known ? 0 : countingTime(multiple) * speed,
                       .rest = (big ? BigWin::kRest : 0.3) * speed,
                       .onEnd = std::move(onEnd)});
    if (big)
        _roll->show = BigWin::open(win.coins, win.totalBet, [meter = NodeHandle(&node())] {
            if (meter) meter->component<WinMeter>()->hurry();
        });
    if (!known) count(win.start);
    if (!node().inScene()) finish();  // nothing would ever move
}

void WinMeter::update(double seconds) {
    if (!_roll) return;
    Roll& roll = *_roll;
    // Taken before the time moves on, so that the step which reaches the end still writes the full
    // sum. A roll of 0 seconds is counted from the start and does not get to the division below.
    const bool counted = roll.passed >= roll.seconds;
    roll.passed += seconds;
    if (!counted) {
        const double share = std::min(1.0, roll.passed / roll.seconds);
        const double won = share < 1 ? std::floor(roll.win.coins * share) : roll.win.coins;
        count(roll.win.start + won);
        if (roll.show) roll.show->count(won);
        if (roll.passed >= roll.ticked + kTickEvery) {
            roll.ticked = roll.passed;
            playMusic("coin_tick");
        }
    }
    const double over = roll.passed - roll.seconds - roll.rest;
    if (over < 0) return;
    if (!roll.waitsForOffer()) return finish();
    if (over >= kOfferPatience && themeCtl() && themeCtl()->spinButton().isAutoSpin()) roll.show->declineOffer();
}

void WinMeter::hurry() {
    if (!_roll) return;
    // With 4 seconds to count and 1.5 gone, this is one step of 2.5: the full number shows and the
    // rest begins. A second call ends the rest, unless the offer is still open.
    if (const double left = _roll->seconds - _roll->passed; left > 0)
        update(left);
    else if (!_roll->waitsForOffer())
        finish();
}

void WinMeter::finish() {
    if (!_roll) return;
    // The roll is taken out before anyone is called, so a call back into hurry() or finish() finds
    // nothing to end, and onEnd may start the next roll.
    const Roll ended = std::move(*_roll);
    _roll.reset();
    count(ended.win.start + ended.win.coins);
    if (ended.show) ended.show->close();
    ended.onEnd();
}

}
