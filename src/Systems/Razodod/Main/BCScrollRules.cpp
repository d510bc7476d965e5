/*
 * Turns places in the mission list, the reward track and the leaderboard into scroll offsets,
 * without touching a node. On the first two, going forward lowers the offset in landscape and
 * raises it upright, which is why many sums come in pairs. The track measures its cells once, in
 * the constructor, and turns the places into offsets; its queries then compare the list's offset
 * with those. It keeps one reward window: for the first reward to collect or, if none waits, for
 * the last one collected.
 */
#include "src/Systems/Razodod/Main/BCScrollRules.h"

#include "src/Systems/Razodod/RazododState.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

constexpr float kCardWidth = 300, kLastCardWidth = 330, kCardHeight = 218;

// If the content is shorter than the view, minOffset is above 0 and wins over the upper bound, so
// every offset gives minOffset.
float clampOffset(float offset, float minOffset) { return std::max(std::min(offset, 0.f), minOffset); }

std::string iconOfReward(const BCRewardItem& reward) {
    return reward.bonus_game ? "icon" + std::to_string(static_cast<int>(reward.bonus_game->type)) : "coin";
}

}

// ---- Missions ----

Size BCMissionListRules::viewSize() const { return isPortrait ? Size{680, 782 + extra} : Size{1208 + extra, 434}; }

Size BCMissionListRules::cellSize(int position) const {
    const bool isHidden = position == hiddenPosition;
    if (isPortrait) return {viewSize().width, isHidden ? 0 : kCardHeight};
    const float width = position == count - 1 ? kLastCardWidth : kCardWidth;
    return {isHidden ? 0 : width, viewSize().height};
}

float BCMissionListRules::minOffset() const {
    const int shown = count - (hiddenPosition ? 1 : 0);
    return viewLength() - static_cast<float>(shown) * (isPortrait ? kCardHeight : kCardWidth);
}

float BCMissionListRules::offsetOf(int position) const {
    // A hidden card before this one takes no room and is not counted. Upright, five cards of 218
    // in a view of 782 give a minimum of -308; position 1 then gives -308 + 218 = -90, while
    // position 2 gives 128 and is held at 0.
    const auto before = static_cast<float>(hiddenPosition && position > *hiddenPosition ? position - 1 : position);
    return clampOffset(isPortrait ? minOffset() + before * kCardHeight : -before * kCardWidth, minOffset());
}

// ---- The reward track ----

BCTrackSizes BCTrackSizes::of(bool isPortrait, float extra) {
    if (isPortrait) return {80, 200, 614, 194, {672, 782 + extra}};
    return {110, 244, 1010, 270, {1208 + extra, 434}};
}

BCRewardTrack::BCRewardTrack(const std::vector<std::vector<BCRewardItem>>& rewards, double exp, bool isPortrait,
                             float extra)
    : _isPortrait(isPortrait), _sizes(BCTrackSizes::of(isPortrait, extra)) {
    // First the places along the track, measured from its start.
    float length = 0;
    // Moves length on to the entry's end, so after a call length is where that cell stops.
    const auto append = [&](Entry entry) {
        _entries.push_back(entry);
        length += lengthOf(entry.type);
    };
    std::optional<float> collectEnd;
    float currentEnd = 0;
    for (int level = 1; const auto& items : rewards) {
        _levelPos.push_back(length);
        append({ITEMTYPE::LEVEL, level});
        for (int item = 1; const BCRewardItem& reward : items) {
            append({ITEMTYPE::ITEM, level, item++});
            // Skips rewards not yet reached, and everything after the first uncollected one. The
            // bubble picture thus belongs to that reward, or else to the last collected one, or
            // stays a coin if none is reached.
            if (collectEnd || reward.exp > exp) continue;
            if (reward.collected)
                currentEnd = length;
            else
                collectEnd = length;
            _tipIcon = iconOfReward(reward);
        }
        _levelTipPos.push_back(length);
        ++level;
    }
    const float rewardsEnd = length;
    _levelPos.push_back(length);
    append({ITEMTYPE::LEVEL, RazododState::getMaxLevel()});
    append({ITEMTYPE::RANK});

    // Then the offsets that show them.
    _minOffset = viewLength() - length;
    // _minOffset has to be set by now, as offsetAt() builds on it in portrait.
    for (float& place : _levelPos) place = offsetAt(place);
    for (float& end : _levelTipPos) end = clamp(offsetAt(end - viewLength()));
    // Past this last value the level bubble has nothing to name. Upright it is the offset at which
    // the closing header ends at the view's far edge, in landscape the one at which the last
    // reward does.
    _levelTipPos.push_back(isPortrait ? -_sizes.rankWidth : viewLength() - rewardsEnd);
    if (collectEnd) {
        _collect = windowOf(*collectEnd);
        _firstCollectable = clamp(offsetAt(*collectEnd - _sizes.itemWidth));
    } else {
        _current = windowOf(currentEnd);
    }
}

float BCRewardTrack::lengthOf(ITEMTYPE type) const {
    if (type == ITEMTYPE::LEVEL) return _sizes.levelWidth;
    return type == ITEMTYPE::ITEM ? _sizes.itemWidth : _sizes.rankWidth;
}

float BCRewardTrack::clamp(float offset) const { return clampOffset(offset, _minOffset); }

// A reward leaves when its end meets the view's start and enters when its start meets the far
// edge. In landscape, with a view of 1208, a reward from 1756 to 2000 leaves at -2000 and enters
// at -(2000 - 1208 - 244) = -548. Both are clamped, so near an end of the track no bubble asks for
// a scroll beyond it.
BCRewardTrack::Window BCRewardTrack::windowOf(float rewardEnd) const {
    const float leaves = clamp(offsetAt(rewardEnd));
    const float enters = clamp(offsetAt(rewardEnd - viewLength() - _sizes.itemWidth));
    return {std::min(leaves, enters), std::max(leaves, enters)};
}

std::optional<float> BCRewardTrack::levelPos(int level) const {
    if (level < 1 || level > std::ssize(_levelPos)) return {};
    return clamp(_levelPos[static_cast<size_t>(level - 1)]);
}

std::optional<float> BCRewardTrack::collectBesidePos(float offset) const {
    if (!_collect) return {};
    const float leaves = _isPortrait ? _collect->max : _collect->min;
    // At the window's very edge the reward is just out of view, but isBefore() still says no.
    return std::abs(offset - leaves) < 1 ? _firstCollectable : std::nullopt;
}

std::optional<float> BCRewardTrack::currentPos(float offset) const {
    if (!_current) return {};
    // In landscape this is also empty when the reward is in view or behind it, as targetOf() asks
    // shows() first.
    return _isPortrait ? clamp(_current->max - _sizes.itemWidth) : targetOf(Tip::CurrentRight, offset);
}

bool BCRewardTrack::isBefore(const std::optional<Window>& window, float offset) const {
    return window && (_isPortrait ? offset > window->max : offset < window->min);
}

bool BCRewardTrack::isAfter(const std::optional<Window>& window, float offset) const {
    return window && (_isPortrait ? offset < window->min : offset > window->max);
}

/// The first level whose last reward is not yet in full view.
std::optional<size_t> BCRewardTrack::levelTipAt(float offset) const {
    const auto isAhead = [&](float end) { return _isPortrait ? offset <= end : offset >= end; };
    // Once the last value is known to lie ahead, the search below must find an entry, so its index
    // is valid.
    if (!isAhead(_levelTipPos.back())) return {};
    return static_cast<size_t>(std::ranges::find_if(_levelTipPos, isAhead) - _levelTipPos.begin());
}

int BCRewardTrack::nextLevel(float offset) const {
    // Index 0 stands for level 1 and the bubble names the level after it, hence the 2.
    return std::min(static_cast<int>(levelTipAt(offset).value_or(0)) + 2, RazododState::getMaxLevel());
}

bool BCRewardTrack::shows(Tip tip, float offset) const {
    switch (tip) {
        case Tip::CollectLeft:
            return isBefore(_collect, offset);
        case Tip::CollectRight:
            return isAfter(_collect, offset);
        case Tip::CurrentLeft:
            return isBefore(_current, offset);
        case Tip::CurrentRight:
            return isAfter(_current, offset);
        case Tip::Level:
            // The level bubble gives way to one that points forward to a reward. Index 0 still
            // counts as true here, since the test is whether the optional holds a value.
            return !isAfter(_collect, offset) && !isAfter(_current, offset) && levelTipAt(offset);
    }
    return false;
}

std::optional<float> BCRewardTrack::targetOf(Tip tip, float offset) const {
    if (!shows(tip, offset)) return {};
    if (tip == Tip::Level) {
        // The stored offset has a level's end at the far edge, and one view length further brings
        // the next header first. In landscape an end at 1684 is stored as 1208 - 1684 = -476 and
        // leads to -1684.
        const float end = _levelTipPos[*levelTipAt(offset)];
        return clamp(_isPortrait ? end + viewLength() : end - viewLength());
    }
    // Without a collect window the constructor has set the current one, so it can be read. For a
    // window from -2000 to -548 both landscape sums below give -1756, the reward's start.
    const Window& window = _collect ? *_collect : *_current;
    if (_isPortrait) return clamp(window.max - _sizes.itemWidth);
    return clamp(tip == Tip::CurrentRight ? window.max - viewLength() : window.min + _sizes.itemWidth);
}

// ---- The leaderboard ----

float BCLeaderboardRules::titleY() const {
    // The title moves by half a row for each row short of five: three rows in landscape give -220
    // + 79 * 2 / 2 = -141.
    const auto missing = static_cast<float>(std::max(0, kShownRows - rows));
    return (isPortrait ? -250.f : -220.f) + rowHeight() * missing / 2;
}

std::optional<float> BCLeaderboardRules::pinnedY(int placing, float offset) const {
    const float edge = isPortrait ? 164 : 163;
    const float y = std::min(offset, 0.f);
    // Placing counts from 0 here. With 20 rows of 79, placing 9 is in full view from -790 to -474;
    // above that the copy sits at edge, below it at -edge. The list starts at (5 - 20) * 79 =
    // -1185, so there it is pinned at -163.
    if (y > static_cast<float>(placing + kShownRows - rows) * rowHeight()) return edge;
    if (y < static_cast<float>(placing + 1 - rows) * rowHeight()) return -edge;
    return {};
}

}
