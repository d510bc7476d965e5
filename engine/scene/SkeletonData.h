#pragma once
// What a skeleton's files hold, read and checked: whoever plays it needs no test of its own.

#include "engine/base/Value.h"
#include "engine/render/Renderer.h"

#include <array>
#include <string>
#include <vector>

namespace ravo {

struct SkeletonData {
    struct Bone {
        std::string name;
        int parent = -1;  ///< stands before its children
        Vec2 at;
        float rotation = 0;
        Vec2 scale{1, 1};
    };
    struct Slot {
        std::string name;
        int bone = 0, image = -1;  ///< -1: shows none
        Color color;
        Blend blend = Blend::Normal;
    };
    enum class Channel { Rotate, Move, Scale, Color, Image, Order };
    struct Key {
        float time = 0;
        std::array<float, 4> value{};  ///< as many as the channel needs; Image: an image; Order: a place in `orders`
        std::array<float, 4> curve{};  ///< of the way to the next key
        enum class Way : uint8_t { Linear, Step, Curve } way = Way::Linear;
    };
    struct Track {
        Channel channel;
        int target = 0;         ///< a bone or slot
        std::vector<Key> keys;  ///< at least one, in order of time
        std::array<float, 4> at(float time) const;
    };
    struct Animation {
        std::string name;
        float duration = 0;
        std::vector<Track> tracks;
        std::vector<std::vector<int>> orders;
    };
    struct Image {
        std::string name;
        SpriteFramePtr frame;
    };

    std::vector<Bone> bones;
    std::vector<Slot> slots;  ///< the one at the back first
    std::vector<Image> images;
    std::vector<Animation> animations;

    int slot(std::string_view name) const;  ///< -1 for none
    int image(std::string_view name) const;
    const Animation* animation(std::string_view name) const;

    /// nullptr, and `fault` in one line, when anything in the files is wrong.
    static std::shared_ptr<const SkeletonData> read(const Value& skeleton, const Value& atlas, const TexturePtr& page,
                                                    std::string& fault);
};

}
