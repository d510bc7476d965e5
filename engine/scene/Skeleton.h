#pragma once
// Skeletal animation: "<name>.json" holds bones, slots and keyframes, "<name>.atlas" says where the images lie in
// "<name>.png". docs/skeletons.md describes the files.

#include "engine/render/Texture.h"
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
    static Own<Skeleton> create(std::string_view path);  ///< nullptr when it can't be loaded
    explicit Skeleton(std::shared_ptr<const SkeletonData> data);
    ~Skeleton() override;
    /// Takes the bones and images of another one, in its setup pose. Nodes in slots that it has too stay in them.
    /// False when it can't be loaded: nothing changes.
    bool setSkeleton(std::string_view path);

    /// From its start. What the animation has no keys for stays as it is: setToSetupPose() first takes that back too.
    bool play(std::string_view animation, bool loop = false);  ///< false: no such animation, the pose stays
    /// Plays after the current pass and whatever was queued before; at once when nothing plays. play() empties the
    /// queue.
    bool queue(std::string_view animation, bool loop = false);
    void setToSetupPose();
    void setTimeScale(float scale);  ///< 0 holds it; never runs backwards
    bool hasAnimation(std::string_view name) const;
    const std::string& animation() const;              ///< the one that plays or has ended last, or empty
    float duration(std::string_view animation) const;  ///< seconds, 0 for none
    /// At the end of every pass, once a frame at most. The skeleton may be removed in it.
    void setOnComplete(std::function<void(const std::string& animation)> call) { _onComplete = std::move(call); }

    bool hasSlot(std::string_view slot) const;
    Affine slotTransform(std::string_view slot) const;  ///< in this node's space
    /// A node that follows the slot's position, rotation and scale; its children are drawn there, over the slot's
    /// image. nullptr: no such slot.
    Node* slotNode(std::string_view slot);
    bool addToSlot(std::string_view slot, Own<Node> node, Vec2 at = {});
    SpriteFramePtr image(std::string_view name) const;  ///< one of its own images, for a button or sprite

protected:
    void draw(Renderer& renderer, const Affine& world, Color tint) override;

private:
    class Drive;
    class SlotNode;
    struct Pose;
    void setData(std::shared_ptr<const SkeletonData> data);
    void advance(float seconds);
    void applyAnimation();
    void placeBones();
    std::shared_ptr<const SkeletonData> _data;
    std::unique_ptr<Pose> _pose;
    std::function<void(const std::string&)> _onComplete;
    struct Queued {
        std::string animation;
        bool loop;
    };
    std::vector<Queued> _queue;
    float _timeScale = 1;
};

}
