#pragma once
// Skeletal animation: "<name>.json" holds bones, slots and keyframes, "<name>.atlas" the images. docs/skeletons.md.

#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

namespace ravo {

struct SkeletonData;

class Skeletons {
public:
    /// By path without extension; nullptr and one line in the log when a file is missing or broken.
    std::shared_ptr<const SkeletonData> load(std::string_view path);
    void unload(std::string_view path);
    Skeletons();
    ~Skeletons();

private:
    struct Cache;
    std::unique_ptr<Cache> _cache;
};

class Skeleton : public Node {
public:
    static Own<Skeleton> create(std::string_view path);          ///< nullptr when it can't be loaded
    explicit Skeleton(std::shared_ptr<const SkeletonData> data);
    ~Skeleton() override;

    bool play(std::string_view animation, bool loop = false);    ///< false: no such animation, the pose stays
    void setToSetupPose();
    void setTimeScale(float scale) { _timeScale = scale; }
    bool hasAnimation(std::string_view name) const;
    std::string animation() const;
    float duration(std::string_view animation) const;            ///< seconds, 0 for none
    /// At the end of every pass. The skeleton may be removed in it.
    void setOnComplete(std::function<void(const std::string& animation)> call) { _onComplete = std::move(call); }

    bool hasSlot(std::string_view slot) const;
    Affine slotTransform(std::string_view slot) const;           ///< in this node's space
    /// Puts a node into a slot: it is drawn there and follows position, rotation and scale.
    bool addToSlot(std::string_view slot, Own<Node> node, Vec2 at = {});

protected:
    void draw(Renderer& renderer, const Affine& world, Color tint) override;

private:
    struct Pose;
    std::shared_ptr<const SkeletonData> _data;
    std::unique_ptr<Pose> _pose;
    std::function<void(const std::string&)> _onComplete;
    float _timeScale = 1;
};

}
