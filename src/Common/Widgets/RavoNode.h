#pragma once
#include "engine/scene/Sprite.h"

namespace ravo {

/// A node that is built of sprites.
class RavoNode : public Node {
public:
    /// Without a picture an empty one, to be filled later; nullptr when there is no such picture.
    Sprite* addSprite(std::string_view picName = {}) {
        auto sprite = picName.empty() ? std::make_unique<Sprite>(nullptr) : Sprite::create(picName);
        return sprite ? addChild(std::move(sprite)) : nullptr;
    }
};

}
