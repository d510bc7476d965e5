#pragma once
// The ladder of "Reach the top": its twelve steps, and the token with the player's picture.

#include "engine/scene/Node.h"

#include <functional>

namespace ravo {

class BCLadderGame;

class BCLadderView {
public:
    explicit BCLadderView(Node& ladder);  ///< the layout's "item_node"

    void show(const BCLadderGame& game);  ///< as it stands, at once
    /// Hops from step to step; a position beyond the top is a fall.
    void upTheHill(int from, int to, std::function<void()> done);
    void updateTimesSpine(int step);  ///< marks a step that the token has landed on

private:
    Node& part(int step, std::string_view name) const;
    void clearStep(int step, double multiplier);
    void playItemAction(int step, bool isFirst, bool isLast);

    Node& _ladder;
    Node& _token;
    const Vec2 _labelRest;
};

}
