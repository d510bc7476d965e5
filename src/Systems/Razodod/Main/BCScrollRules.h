#pragma once
// The sums behind the main dialog's three lists. An offset is a list's content offset along its axis: a landscape list
// starts at 0 and ends at its minimum, an upright one starts at its minimum and ends at 0.

#include "engine/base/Geometry.h"
#include "src/Systems/Razodod/RazododRecords.h"

namespace ravo {

/// The mission list. Positions count from 0.
struct BCMissionListRules {
    bool isPortrait = false;
    float extra = 0;  ///< how much longer than the layout the window is
    int count = 0;    ///< of cells, a hidden one included
    std::optional<int> hiddenPosition;

    Size viewSize() const;
    float viewLength() const { return isPortrait ? viewSize().height : viewSize().width; }
    Size cellSize(int position) const;
    Vec2 cardPosition() const { return isPortrait ? Vec2{337, 99} : Vec2{160, 217}; }
    float minOffset() const;
    float offsetOf(int position) const;  ///< puts that card first, as far as the list's end allows
    bool showsForward(float offset) const { return isPortrait ? offset > minOffset() : offset < 0; }
    bool showsBackward(float offset) const { return isPortrait ? offset < 0 : offset > minOffset(); }
};

struct BCTrackSizes {
    float levelWidth = 0, itemWidth = 0, rankWidth = 0, jackpotWidth = 0;
    Size view;
    static BCTrackSizes of(bool isPortrait, float extra);
};

/// The reward track: its cells, and where its bubbles show and lead.
class BCRewardTrack {
public:
    enum class ITEMTYPE { LEVEL = 1, ITEM, RANK };
    struct Entry {
        ITEMTYPE type = ITEMTYPE::LEVEL;
        int levelIndex = 0, itemIndex = 0;
    };
    enum class Tip { CollectLeft, CollectRight, CurrentLeft, CurrentRight, Level };

    BCRewardTrack(const std::vector<std::vector<BCRewardItem>>& rewards, double exp, bool isPortrait, float extra);

    const BCTrackSizes& sizes() const { return _sizes; }
    const std::vector<Entry>& entries() const { return _entries; }
    float lengthOf(ITEMTYPE type) const;
    float minLimitWidth() const { return _minOffset; }
    float clamp(float offset) const;
    std::optional<float> levelPos(int level) const;  ///< puts that level's header first
    std::optional<float> firstCollectablePos() const { return _firstCollectable; }
    /// Shows a reward that waits just outside, before the view: no bubble points at it yet.
    std::optional<float> collectBesidePos(float offset) const;
    std::optional<float> currentPos(float offset) const;  ///< where a track without anything to collect opens

    bool shows(Tip tip, float offset) const;
    std::optional<float> targetOf(Tip tip, float offset) const;
    int nextLevel(float offset) const;  ///< that the level bubble names
    /// The picture in the collect and current bubbles, in the group "minigame_icon".
    const std::string& tipIcon() const { return _tipIcon; }

private:
    /// The offsets at which a reward overlaps the view.
    struct Window {
        float min = 0, max = 0;
    };
    float viewLength() const { return _isPortrait ? _sizes.view.height : _sizes.view.width; }
    float offsetAt(float place) const { return _isPortrait ? _minOffset + place : -place; }
    Window windowOf(float rewardEnd) const;
    bool isBefore(const std::optional<Window>& window, float offset) const;
    bool isAfter(const std::optional<Window>& window, float offset) const;
    std::optional<size_t> levelTipAt(float offset) const;

    bool _isPortrait;
    BCTrackSizes _sizes;
    std::vector<Entry> _entries;
    std::vector<float> _levelPos, _levelTipPos;
    std::optional<Window> _collect, _current;
    std::optional<float> _firstCollectable;
    std::string _tipIcon = "coin";
    float _minOffset = 0;
};

/// The leaderboard, five rows tall.
struct BCLeaderboardRules {
    static constexpr int kShownRows = 5;
    bool isPortrait = false;
    int rows = 0;

    float rowHeight() const { return isPortrait ? 80 : 79; }
    Size viewSize() const { return {isPortrait ? 644.f : 660.f, rowHeight() * kShownRows}; }
    float titleY() const;
    /// Where the copy of the player's row is pinned; nothing while the row itself is in full view.
    std::optional<float> pinnedY(int placing, float offset) const;
};

}
