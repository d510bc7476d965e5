#pragma once
// The upright bar beside the ad wheel, or below it on an upright screen: today's videos, and the three stages with
// their prizes.

#include "engine/base/Function.h"
#include "src/Systems/AdReward/AdProgress.h"

namespace ravo {

class Node;

class AdProgressPanel {
public:
    AdProgressPanel(Node& node, bool isWide) : _node(node), _isWide(isWide) {}
    Node& node() const { return _node; }

    void updateProgressNode(const AdProgress& progress, bool withoutLastVideo = false);
    void grow(const AdProgress& progress, Function<void()> done);  ///< by the last video
    void showCollectRewardBoomSpine(size_t stage);
    void showTip(bool show);

private:
    void fill(float percent);
    void showCount(int64_t count, int64_t goal);
    void drawStage(const AdProgress& progress, size_t index);

    Node& _node;
    const bool _isWide;  // with room for larger prizes
};

}
