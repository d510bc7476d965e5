/*
 * Builds a triangle of pegs over a row of prize pockets and lets balls fall into the pockets that
 * were won. `arrange` lays out the pegs and plates and keeps the plates in `_pockets`; `reveal`
 * must come after it, because the paths and landing places are worked out from that list. `reveal`
 * spreads the starts of the balls over time, hands them one by one to `dropBall`, and returns how
 * many seconds the whole show takes.
 */
#include "src/Systems/ActComps/Independence/PinballBoard.h"

#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Music.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr Size kTable{580, 356};
constexpr float kPocketHeight = 84, kBallRoom = 30;
constexpr float kFirstPegs = 138, kLastPegs = -42;  // their rows' places
constexpr float kFalls = 0.15f;                     // seconds from row to row

float pocketWidth(size_t pockets) { return kTable.width / static_cast<float>(pockets); }

/// A board of n pockets has n - 1 rows; the last one has a peg between each two pockets.
float heightOfRow(size_t row, size_t pockets) {
    // Two pockets have a single row, and the floor of 1 keeps the division below from being by
    // zero. With 7 pockets `last` is 5, so rows 0 to 5 go from 138 down to -42 in steps of 36.
    const float last = std::max(static_cast<float>(pockets) - 2, 1.f);
    return kFirstPegs + (kLastPegs - kFirstPegs) * static_cast<float>(row) / last;
}

}

PinballBoard::PinballBoard() : PrizeBoard(kTable) {}

void PinballBoard::arrange(const std::vector<PlainChoice>& choices) {
    const size_t count = choices.size();
    const float width = pocketWidth(count);
    // Written as `row + 1 < count` because `count - 1` would wrap around for an empty list. Row 2
    // has its three pegs at -1, 0 and 1 pocket widths from the middle.
    for (size_t row = 0; row + 1 < count; ++row)
        for (size_t peg = 0; peg <= row; ++peg)
            addChild(picture("peg"))
                ->setPosition(
                    {(static_cast<float>(peg) - static_cast<float>(row) / 2) * width, heightOfRow(row, count)});
    _pockets.clear();
    for (const PlainChoice& choice : choices) {
        auto plate = Scale9Sprite::create(choice.lit ? "poster/nopack/plate_lit.png" : "poster/nopack/plate.png");
        plate->setSize({width - 4, kPocketHeight});
        plate->addChild(makePrize(choice.prize, std::min(width - 10, kPocketHeight - 8)))
            ->setPosition(plate->size().center());
        // `_pockets.size()` is the index of this plate, as it is appended only afterwards. Five
        // plates stand at -2 to 2 widths.
        plate->setPosition({(static_cast<float>(_pockets.size()) - static_cast<float>(count - 1) / 2) * width,
                            (kPocketHeight - kTable.height) / 2});
        _pockets.emplace_back(addChild(std::move(plate)));
    }
}

float PinballBoard::reveal(const std::vector<size_t>& won) {
    constexpr float kAllWithin = 3, kNextBall = 0.7f, kSettles = 0.6f;
    std::vector<size_t> order = won;
    shuffle(order);
    // Few balls follow each other at 0.7 s; more of them are squeezed into 3 s. Ten balls get a
    // step of 0.3, so the last one starts at 2.7 s. `won` must not be empty, since `size() - 1` is
    // taken below.
    const float step = std::min(kNextBall, kAllWithin / static_cast<float>(order.size()));
    for (size_t i = 0; i < order.size(); ++i) {
        // Counts the earlier balls for the same pocket: the order 2, 0, 2 gives 0, 0, 1. Fall
        // times are equal, so the balls also land in this order.
        const auto below = std::count(order.begin(), order.begin() + static_cast<std::ptrdiff_t>(i), order[i]);
        dropBall(order[i], step * static_cast<float>(i), static_cast<int>(below));
    }
    // For ten balls and 7 pockets: 2.7 + 0.15 * 8 + 0.6 = 4.5 seconds.
    return step * static_cast<float>(order.size() - 1) + kFalls * static_cast<float>(_pockets.size() + 1) + kSettles;
}

/// A ball that ends in pocket k has gone to the right at k pegs. It comes to lie on the `below` balls in that pocket.
void PinballBoard::dropBall(size_t pocket, float delay, int below) {
    using namespace action;
    constexpr float kAbovePegs = 14, kHop = 12, kStacked = 0.35f;
    const size_t count = _pockets.size();
    // The shuffle changes the path but not the number of right turns, so the end is fixed. Of 5
    // pockets, pocket 3 takes three turns right and one left: 1.5 - 0.5 = 1 width, just where
    // `arrange` put that plate.
    std::vector<int> turns(count - 1, 0);
    std::fill_n(turns.begin(), pocket, 1);
    shuffle(turns);

    Node* ball = addChild(picture("ball"));
    ball->setPosition({0, kTable.height / 2});
    // The balls are created together, so each stays hidden at the top until its own delay is over.
    ball->setVisible(false);
    std::vector<Action> fall;
    fall.push_back(action::wait(delay));
    fall.push_back(action::show());
    float x = 0;
    for (size_t row = 0; row < turns.size(); ++row) {
        // `x` is changed only after the jump, so the ball first touches the peg and then turns
        // away from it.
        fall.push_back(jumpTo(kFalls, {x, heightOfRow(row, count) + kAbovePegs}, row == 0 ? 0 : kHop, 1));
        fall.push_back(call([] { playMusic("coin_tick"); }));
        x += (static_cast<float>(turns[row]) - 0.5f) * pocketWidth(count);
    }
    // The first ball rests 12 above the pocket's upper edge, and each further one 10.5 higher.
    const Vec2 place{x, kPocketHeight - kTable.height / 2 + kBallRoom * (0.4f + kStacked * static_cast<float>(below))};
    fall.push_back(jumpTo(kFalls, place, kHop, 1));
    // Runs long after this method has returned, hence the handle is captured by value.
    const auto land = [plate = _pockets[pocket]] {
        playMusic("reel_stop");
        const Size size = plate->size();
        auto light = Scale9Sprite::create("poster/nopack/plate_lit.png");
        light->setSize(size);
        light->setPosition(size.center());
        plate->addChild(std::move(light), -1);
        plate->run(sequence(scaleTo(0.1f, 1.12f), scaleTo(0.15f, 1)));
    };
    fall.push_back(call(land));
    ball->run(sequence(std::move(fall)));
}

}
