/*
 * Shows the prizes on three reels that spin and come to rest on the same one. `arrange` gives each
 * reel its own order of the prizes but the same key per prize, and `reveal` sends that key to the
 * reels, starts them and returns the seconds until they rest.
 */
#include "src/Systems/ActComps/Independence/ReelsBoard.h"

#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Music.h"
#include "src/UI/BaseReel.h"

#include <algorithm>
#include <numeric>

namespace ravo {

namespace {

constexpr float kReelStep = 186, kReelCell = 108;
/// Each reel has the prizes in an order of its own.
std::vector<size_t> stripOfReel(size_t column, size_t count) {
    // For five prizes the strips are 0 1 2 3 4, then 4 3 2 1 0, then 1 3 0 2 4, where the odd
    // places come first.
    std::vector<size_t> strip(count);
    std::iota(strip.begin(), strip.end(), size_t(0));
    if (column == 1) std::ranges::reverse(strip);
    if (column == 2) std::ranges::stable_partition(strip, [](size_t place) { return place % 2 == 1; });
    return strip;
}

constexpr float kSpeedsUp = 0.3f, kRuns = 0.5f, kNextStops = 0.5f, kSlowsDown = 0.9f, kBounces = 0.1f;  // seconds

}

ReelsBoard::ReelsBoard() : PrizeBoard({584, 354}) {}

void ReelsBoard::arrange(const std::vector<PlainChoice>& choices) {
    constexpr Size kWindow{550, 322};
    constexpr float kPrizeSide = 100;
    addChild(picture("reels"));
    auto* window = addChild(std::make_unique<ClipNode>());
    window->setSize(kWindow);
    window->setAnchor({0.5f, 0.5f});
    for (size_t column = 0; column < _reels.size(); ++column) {
        const std::vector<size_t> strip = stripOfReel(column, choices.size());
        std::vector<BaseReel::Item> items;
        // The key is the prize's place plus 1, not its position on the strip; `reveal` must use
        // the same sum.
        for (const size_t place : strip)
            items.push_back({static_cast<int>(place) + 1, makePrize(choices[place].prize, kPrizeSide)});
        // Starts on the prize last won, looked up in this reel's own order: for prize 3 the
        // reversed strip of five starts at 1.
        const auto start = _lastWon.empty() ? 0 : std::ranges::find(strip, _lastWon.front()) - strip.begin();
        // The reels run for 0.5, 1 and 1.5 seconds, so they stop from left to right.
        const BaseReel::Options options{.cellHeight = kReelCell,
                                        .itemCount = 3,
                                        .startIndex = static_cast<int>(start),
                                        .speedUpTime = kSpeedsUp,
                                        .rotateTime = kRuns + kNextStops * static_cast<float>(column),
                                        .maxSpeed = 2400,
                                        .speedDownTime = kSlowsDown,
                                        .downBounceTime = kBounces};
        _reels[column] =
            window->addChild(std::make_unique<BaseReel>(std::move(items), options, [] { playMusic("reel_stop"); }));
        _reels[column]->setPosition(kWindow.center() + Vec2{(static_cast<float>(column) - 1) * kReelStep, 0});
    }
    // Added last so that it lies over the reels.
    addChild(picture("glass"));
}

float ReelsBoard::reveal(const std::vector<size_t>& won) {
    for (const auto& reel : _reels) {
        // Reads only the first entry, so `won` must not be empty.
        reel->setFinishKey(static_cast<int>(won.front()) + 1);
        reel->startSpin();
    }
    constexpr float kRest = 0.3f;
    // Follows the last reel: 0.3 + 0.5 + 1 + 0.9 + 0.1 + 0.3 = 3.1 seconds.
    return kSpeedsUp + kRuns + kNextStops * static_cast<float>(_reels.size() - 1) + kSlowsDown + kBounces + kRest;
}

}
