#pragma once
#include "engine/scene/Sprite.h"

#include <vector>

namespace ravo {

/// Spinning coins that leap up from the lower edge of the window and fall back, again and again.
class CoinRain : public Node {
public:
    explicit CoinRain(int count);
    /// At this place of a layout, whatever its scale. The layout may lack it.
    static Handle<CoinRain> in(Node* place, int count);
    void setCount(int count);  ///< more or fewer from now on; those in the air come down

private:
    struct Coin {
        Handle<Sprite> sprite;
        Vec2 speed;
        double frame = 0, frameSpeed = 0;
        double wait = 0;  ///< seconds until it leaps
    };
    void update(double seconds);
    void leap(Coin& coin) const;
    std::vector<SpriteFramePtr> _frames;
    std::vector<Coin> _coins;
    size_t _wanted = 0;
};

}
