#pragma once
// One reel of a mini-game: a ring of nodes that runs downwards and stops on a given key. Put it into a clip.

#include "engine/scene/Node.h"

namespace ravo {

/// The item at rest stands on the reel's origin, the next one of the list above it.
class BaseReel : public Node {
public:
    struct Item {
        int key;
        Own<Node> node;
    };
    struct Options {
        float cellHeight = 160;
        int itemCount = 5;   ///< how many show around the origin
        int startIndex = 0;  ///< from 0
        float delayBeforeSpin = 0;
        float speedUpTime = 1;
        float rotateTime = 1;   ///< at full speed; then it stops by itself
        float maxSpeed = 5000;  ///< units a second
        float speedDownTime = 1.5f;
        float downBounce = 20;  ///< it runs this far past its place, and comes back
        float downBounceTime = 0.05f;
    };
    BaseReel(std::vector<Item> items, Options options, std::function<void()> onStop);

    void startSpin();  ///< onStop runs once for each spin; ignored while it spins
    /// Where it will stop; counts until it begins to slow down. With a key that no item has it stops anywhere.
    void setFinishKey(int key) { _finishKey = key; }
    void doStopSpin() { _stopOrdered = true; }  ///< slows down as soon as it has its full speed
    bool isSpinning() const { return _spinning; }
    int currentKey() const;  ///< of the item nearest to the origin; 0 for an empty reel

private:
    void cruise();
    void slowDown();
    void moveTo(float cells);
    Options _options;
    std::function<void()> _onStop;
    std::vector<std::pair<int, NodeHandle>> _items;
    float _cells = 0;  // the index that stands at the origin
    int _finishKey = 0;
    bool _spinning = false, _stopOrdered = false;
};

}
