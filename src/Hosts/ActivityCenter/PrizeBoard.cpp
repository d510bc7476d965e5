/*
 * Runs the course of a board from a list of choices to a finished result. `show` turns the hits of
 * each choice into a list of indexes, skips the call if nothing visible would change, and
 * otherwise rebuilds the node through the subclass's `arrange`. If something was won, it then
 * starts `play`, which lets `reveal` move the board and, after the seconds that this returns,
 * marks it as at rest and calls `_onRest`. The two static prize builders give subclasses ready
 * nodes for their fields.
 */
#include "src/Hosts/ActivityCenter/PrizeBoard.h"

#include "engine/App.h"
#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Fonts.h"
#include "src/Common/Nodes.h"
#include "src/Hosts/ActivityCenter/Popups/PlainPrize.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr float kPopupOpens = 0.7f;  // seconds
constexpr int64_t kMostHits = 20;    // that a choice shows

// A fingerprint of all that a choice shows at rest: prize, text and whether it is lit. `show`
// compares it to avoid rebuilding an unchanged page.
std::string lookOf(const std::vector<PlainChoice>& choices) {
    std::string look;
    for (const PlainChoice& choice : choices)
        look += json::write(choice.prize) + choice.text.text() + (choice.lit ? "*" : "|");
    return look;
}

}

PrizeBoard::PrizeBoard(Size size, Place place) : place(place) {
    setSize(size);
    setVisible(false);
    // The sheet has to be loaded before a subclass asks `picture` for one of its frames.
    app().frames().loadSheet("poster/textures/chance.plist");
}

void PrizeBoard::show(const std::vector<PlainChoice>& choices) {
    std::vector<size_t> won;
    // Each index is repeated once for each hit: hits of 0, 2 and 1 give the list 1, 1, 2. The
    // clamp also turns a negative count into none.
    for (size_t i = 0; i < choices.size(); ++i)
        won.insert(won.end(), static_cast<size_t>(std::clamp<int64_t>(choices[i].won, 0, kMostHits)), i);
    const std::string look = lookOf(choices);
    // A result stays as it was shown, also when a later record has other prizes for the next game.
    if (won == _won && (!won.empty() || look == _look)) return;

    _look = look;
    _choices = choices;
    _won = won;
    _isMoving = !won.empty();
    // A wait left over from an earlier result would otherwise call `play` or the rest callback on
    // the new content.
    stopActions();
    removeAllChildren();
    setVisible(!choices.empty());
    if (choices.empty()) return;
    arrange(choices);
    if (!_isMoving) return;
    // Set only after `arrange`, which still needs the places of the game before this one.
    _lastWon = won;
    // A board that is not in the scene yet waits until its popup has opened, so the start of the
    // movement is not missed.
    run(action::sequence(action::wait(inScene() ? 0 : kPopupOpens), action::call([this] { play(); })));
}

void PrizeBoard::play() {
    const auto rest = [this] {
        _isMoving = false;
        if (_onRest) _onRest();
    };
    run(action::sequence(action::wait(reveal(_won)), action::call(rest)));
}

const Value& PrizeBoard::shownPrize() const {
    static const Value kNone;
    // The indexes in `_won` fit `_choices` because `show` stores both together. During the
    // movement the empty value is returned, so the result is not given away early.
    return _isMoving || _won.empty() ? kNone : _choices[_won.front()].prize;
}

Own<Sprite> PrizeBoard::picture(std::string_view name) {
    return std::make_unique<Sprite>(app().frames().find("poster/textures/chance/" + std::string(name) + ".png"));
}

Own<Node> PrizeBoard::makeLowPrize(const Value& prize, float width) {
    constexpr float kIconOfWidth = 0.42f;
    auto row = Node::create();
    plainPrize::drawAmounts(
        *row, prize, {.maxWidth = width, .icon = width * kIconOfWidth, .align = Align::Center, .isStacked = true});
    return row;
}

Own<Node> PrizeBoard::makePrize(const Value& prize, float side) {
    constexpr float kSide = 120, kIconAt = 22, kAmountAt = -36, kAmountSize = 40;
    auto tile = Node::create();
    // The tile is laid out in a square of 120 and scaled as a whole: a side of 60 gives 0.5.
    tile->setScale(side / kSide);
    Node* icons = tile->addChild(Node::create());
    const std::vector<RewardItem> items = plainPrize::items(prize);
    // No item or several go to the stacked list, so `items.front()` further down has exactly one
    // item to read.
    if (items.size() != 1) {
        plainPrize::drawAmounts(*icons, prize,
                                {.maxWidth = kSide, .icon = 50, .align = Align::Center, .isStacked = true});
        return tile;
    }
    icons->setPosition({0, kIconAt});
    plainPrize::drawIcons(*icons, prize, kSide, 0.72f, {.diffX = kSide, .hideLabel = true, .can_show_info = false});
    // `win` goes before `coins`, as in `drawnPrize`, since `coins` may be a balance here. A prize
    // without coins shows the text of its single item.
    const double coins = prize.has("win") ? prize["win"].asNumber() : prize["coins"].asNumber();
    Label* amount = tile->addChild(Label::bitmap(
        "commonfonts/prize_fnt01.fnt", coins > 0 ? FONTS::formatByCount4(coins, 5, true, true) : items.front().text));
    amount->setFontSize(kAmountSize);
    amount->setPosition({0, kAmountAt});
    shrinkLabel(amount, kSide, 1);
    return tile;
}

}
