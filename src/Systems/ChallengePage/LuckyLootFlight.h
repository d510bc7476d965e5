#pragma once
// Store points that have been won: their count pops up, then it flies into the shop behind a few tokens.

#include "engine/scene/Node.h"

#include <optional>

namespace ravo {

struct LootFlight {
    double count = 0;
    std::function<void()> callback;  ///< at the end, or at once when there is nothing to show; never when the node goes
    float callbackDelay = 0;         ///< seconds after the landing
    NodeHandle startNode;            ///< where the counter pops up; left out: at the flight's node
    bool noDimmer = false;
    std::optional<float> delayTime;  ///< how long the counter holds; left out: as the open game wants it
};

class CommonBLuckyLootFlyNode : public Node {
public:
    /// The shop's parent is lifted above the dimmer while the tokens fly.
    explicit CommonBLuckyLootFlyNode(Node* shopNode);
    void updateBtokenAddNode(LootFlight flight);

private:
    void playActionAddBToken(int icons);
    void fly(int icons);
    void addIcon(int number, Vec2 target, const std::string& image, float startScale, float endScale);
    void land();
    void takeLayoutHome();  // and hide it
    void finish();

    NodeHandle _shop, _layout;
    LootFlight _flight;
    NodeHandle _container, _containerHome;  // the shop's parent, and where that belongs
    int _containerOrder = 0;
};

}
