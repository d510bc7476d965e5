/*
 * Loads skeletons, plays their animations and draws them as textured quads on a tree of bones.
 * Skeletons keeps the data of each path it has loaded and shares it; what changes during play lies
 * in each Skeleton's own Pose. Every frame Drive calls advance(), which moves the time on,
 * applyAnimation() writes the tracks' values into the pose, and placeBones() turns them into
 * matrices. draw() then goes through the slots in the pose's order, together with the nodes hung
 * on them.
 */
#include "engine/scene/Skeleton.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/scene/SkeletonData.h"
#include "engine/storage/Files.h"

#include <numbers>
#include <numeric>
#include <unordered_map>

namespace ravo {

struct Skeletons::Cache {
    std::unordered_map<std::string, std::shared_ptr<const SkeletonData>> loaded;
};
Skeletons::Skeletons() : _cache(std::make_unique<Cache>()) {}
// Stands here because the unique_ptr can only delete a Cache where the type is complete.
Skeletons::~Skeletons() = default;

std::shared_ptr<const SkeletonData> Skeletons::load(std::string_view path) {
    const std::string name(path);
    if (const auto found = _cache->loaded.find(name); found != _cache->loaded.end()) return found->second;

    std::string fault;
    const auto json = [&](const char* extension) {
        const auto text = app().files().read(name + extension);
        // Only the first fault is kept: once there is one, the parser gets no place to write
        // another. The .json is read first, so its fault wins over that of the .atlas.
        if (text) return json::parse(*text, fault.empty() ? &fault : nullptr);
        if (fault.empty()) fault = fmt::format("there is no {}{}", name, extension);
        return Value();
    };
    const Value skeleton = json(".json"), atlas = json(".atlas");
    std::shared_ptr<const SkeletonData> data;
    if (fault.empty()) {
        const TexturePtr page = app().textures().file(name + ".png");
        if (!page) return nullptr;  // it has said so itself
        data = SkeletonData::read(skeleton, atlas, page, fault);
    }
    // A failure is not remembered, so the next load tries the files again.
    if (data)
        _cache->loaded.emplace(name, data);
    else
        log::warning("skeleton {}: {}", name, fault);
    return data;
}

// Skeletons that still use the data keep it alive through their own shared_ptr; the next load
// reads the files anew.
void Skeletons::unload(std::string_view path) { _cache->loaded.erase(std::string(path)); }

namespace {

/// The name of an animation, or of a slot, that stands for all which the skeleton lacks.
constexpr std::string_view kAnyName = "*";

const SkeletonData::Animation* animationFor(const SkeletonData& data, std::string_view name) {
    const auto* own = data.animation(name);
    return own ? own : data.animation(kAnyName);
}

}

struct Skeleton::Pose {
    struct Bone {
        Vec2 at;
        float rotation;
        Vec2 scale;
        Affine toSkeleton;
    };
    struct Slot {
        // An index into the data's images; below 0 the slot shows none.
        int image;
        Color color;
        Handle<SlotNode> node;
    };
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    // Slot indices in the order of drawing, the first one lowest.
    std::vector<int> order;
    const SkeletonData::Animation* animation = nullptr;
    std::string animationName;                               // as it was asked for
    std::unordered_map<std::string, NodeHandle> askedSlots;  // made for kAnyName: they stand where they are put
    float time = 0;
    bool loop = false, runs = false;
};

class Skeleton::Drive : public Component {
public:
    void update(double seconds) override { static_cast<Skeleton&>(node()).advance(static_cast<float>(seconds)); }
};

/// Stands among the skeleton's children, but is drawn between its slots.
class Skeleton::SlotNode : public Node {
public:
    void drawInSlot(Renderer& renderer, const Affine& world, Color tint) { Node::visit(renderer, world, tint); }
    void follow(const Affine& bone) {
        // Takes the matrix apart again: the length of its first row is the x scale, and the
        // determinant divided by it the y scale. Scales of 2 and 3 give a width of 2 and a
        // determinant of 6, so 6 / 2 = 3; a mirrored bone gets a negative y scale. A skew from the
        // parents is lost, as a node is given only position, rotation and scale.
        const float width = std::hypot(bone.a, bone.b);
        setPosition({bone.tx, bone.ty});
        setRotation(std::atan2(-bone.b, bone.a) * 180 / std::numbers::pi_v<float>);
        setScale(Vec2{width, width > 0 ? (bone.a * bone.d - bone.b * bone.c) / width : 0});
    }

protected:
    // Does nothing, so that the usual walk through the children leaves it out; otherwise it would
    // be drawn twice.
    void visit(Renderer&, const Affine&, Color) override {}
};

Own<Skeleton> Skeleton::create(std::string_view path) {
    auto data = app().skeletons().load(path);
    return data ? std::make_unique<Skeleton>(std::move(data)) : nullptr;
}

Skeleton::Skeleton(std::shared_ptr<const SkeletonData> data) {
    setData(std::move(data));
    addComponent<Drive>();
}
Skeleton::~Skeleton() = default;

// The data must not be null. Nodes on slots move over to the slot of the same name, since its
// index may differ, and those whose name is gone are removed. The new pose has no animation, so
// nothing runs until the next play().
void Skeleton::setData(std::shared_ptr<const SkeletonData> data) {
    const auto oldData = std::exchange(_data, std::move(data));
    const auto old = std::exchange(_pose, std::make_unique<Pose>());
    _pose->bones.resize(_data->bones.size());
    _pose->slots.resize(_data->slots.size());
    _pose->order.resize(_data->slots.size());
    for (size_t i = 0; old && i < old->slots.size(); ++i) {
        Node* node = old->slots[i].node.get();
        const int slot = _data->slot(oldData->slots[i].name);
        if (slot >= 0)
            _pose->slots[slot].node = old->slots[i].node;
        else if (node)
            node->removeFromParent();
    }
    if (old) _pose->askedSlots = std::move(old->askedSlots);
    // Also moves the nodes taken over to their new bones, by way of placeBones().
    setToSetupPose();
}

bool Skeleton::setSkeleton(std::string_view path) {
    auto data = app().skeletons().load(path);
    if (data) setData(data);
    return data != nullptr;
}

bool Skeleton::play(std::string_view animation, bool loop) {
    const auto* found = animationFor(*_data, animation);
    if (!found) return false;
    // Reached only when the animation exists: a failed call leaves the running one and its queue
    // as they were.
    _queue.clear();
    _pose->animation = found;
    _pose->animationName = std::string(animation);
    _pose->time = 0;
    _pose->loop = loop;
    _pose->runs = true;
    // Applied at once, so that the start shows without waiting for the next update. Bones and
    // slots without a track keep what the animation before left them.
    applyAnimation();
    return true;
}

bool Skeleton::queue(std::string_view animation, bool loop) {
    // With nothing running there is no end to wait for, so it starts now.
    if (!_pose->runs) return play(animation, loop);
    if (!hasAnimation(animation)) return false;
    _queue.push_back({std::string(animation), loop});
    return true;
}

void Skeleton::setToSetupPose() {
    for (size_t i = 0; i < _data->bones.size(); ++i) {
        const auto& bone = _data->bones[i];
        _pose->bones[i] = {bone.at, bone.rotation, bone.scale, {}};
    }
    for (size_t i = 0; i < _data->slots.size(); ++i) {
        _pose->slots[i].image = _data->slots[i].image;
        _pose->slots[i].color = _data->slots[i].color;
    }
    std::iota(_pose->order.begin(), _pose->order.end(), 0);
    placeBones();
}

// Negative values and NaN become 0 as well, and at 0 advance() stands still.
void Skeleton::setTimeScale(float scale) { _timeScale = scale > 0 ? scale : 0; }
bool Skeleton::hasAnimation(std::string_view name) const { return animationFor(*_data, name); }
const std::string& Skeleton::animation() const { return _pose->animationName; }
float Skeleton::duration(std::string_view name) const {
    const auto* found = animationFor(*_data, name);
    return found ? found->duration : 0;
}

void Skeleton::advance(float seconds) {
    Pose& pose = *_pose;
    if (!pose.runs || _timeScale == 0) return;
    pose.time += seconds * _timeScale;
    const float duration = pose.animation->duration;
    const bool complete = pose.time >= duration;
    if (complete) {
        pose.runs = pose.loop;
        // With a duration of 2, a time of 2.3 goes on at 0.3 in a loop and otherwise stops at 2,
        // on the last pose. A loop of duration 0 must not reach fmod, which would give NaN.
        pose.time = pose.loop && duration > 0 ? std::fmod(pose.time, duration) : duration;
    }
    applyAnimation();
    if (!complete) return;
    // Copied now, because play() below overwrites the name.
    const std::string ended = pose.animationName;
    if (!_queue.empty()) {
        // play() clears the queue, so the waiting ones are set aside first and all but the started
        // one are put back. This also ends a looping animation after its current pass.
        std::vector<Queued> waiting = std::exchange(_queue, {});
        play(waiting.front().animation, waiting.front().loop);
        waiting.erase(waiting.begin());
        _queue = std::move(waiting);
    }
    if (const auto call = _onComplete) call(ended);  // a copy: the call may replace itself
}

void Skeleton::applyAnimation() {
    using enum SkeletonData::Channel;
    Pose& pose = *_pose;
    for (const auto& track : pose.animation->tracks) {
        const auto value = track.at(pose.time);
        // Clamped first, since casting a float outside the range of a byte is undefined.
        const auto byte = [&](int i) { return static_cast<uint8_t>(std::clamp(value[i], 0.0f, 255.0f)); };
        // clang-format off
        switch (track.channel) {
            case Rotate: pose.bones[track.target].rotation = value[0]; break;
            case Move: pose.bones[track.target].at = {value[0], value[1]}; break;
            case Scale: pose.bones[track.target].scale = {value[0], value[1]}; break;
            case Color: pose.slots[track.target].color = {byte(0), byte(1), byte(2), byte(3)}; break;
            case Image: pose.slots[track.target].image = static_cast<int>(value[0]); break;
            // The track holds no order itself, only the index of one in the animation's list.
            case Order: pose.order = pose.animation->orders[static_cast<size_t>(value[0])]; break;
        }
        // clang-format on
    }
    placeBones();
}

void Skeleton::placeBones() {
    Pose& pose = *_pose;
    // Goes through the bones once, so a parent must stand before its children in the data: its
    // matrix has to be from this pass when they use it.
    for (size_t i = 0; i < pose.bones.size(); ++i) {
        auto& bone = pose.bones[i];
        const float turn = bone.rotation * std::numbers::pi_v<float> / 180, sin = std::sin(turn), cos = std::cos(turn);
        bone.toSkeleton = {cos * bone.scale.x, -sin * bone.scale.x, sin * bone.scale.y,
                           cos * bone.scale.y, bone.at.x,           bone.at.y};
        if (const int parent = _data->bones[i].parent; parent >= 0)
            bone.toSkeleton = pose.bones[parent].toSkeleton * bone.toSkeleton;
    }
    for (size_t i = 0; i < pose.slots.size(); ++i)
        if (auto* node = pose.slots[i].node.get()) node->follow(pose.bones[_data->slots[i].bone].toSkeleton);
}

bool Skeleton::hasSlot(std::string_view slot) const { return _data->slot(slot) >= 0 || _data->slot(kAnyName) >= 0; }

Affine Skeleton::slotTransform(std::string_view slot) const {
    const int found = _data->slot(slot);
    if (found >= 0) return _pose->bones[_data->slots[found].bone].toSkeleton;
    const auto asked = _pose->askedSlots.find(std::string(slot));
    // A slot that only kAnyName stands for has no bone, so all it can give is the position of its
    // node, or a default Affine when there is none.
    if (asked == _pose->askedSlots.end() || !asked->second) return {};
    const Vec2 at = asked->second->position();
    return {1, 0, 0, 1, at.x, at.y};
}

Node* Skeleton::slotNode(std::string_view slot) {
    if (!hasSlot(slot)) return nullptr;
    const int found = _data->slot(slot);
    if (found < 0) {
        // A new name gets an empty handle here, which the next line fills; later calls with the
        // same name find that node again.
        NodeHandle& asked = _pose->askedSlots[std::string(slot)];
        if (!asked) asked = addChild(Node::create());
        return asked.get();
    }
    auto& node = _pose->slots[found].node;
    if (!node) {
        node = addChild(std::make_unique<SlotNode>());
        // Placed now, as otherwise it would stand at its default place until the bones are next
        // computed.
        node->follow(slotTransform(slot));
    }
    return node.get();
}

bool Skeleton::addToSlot(std::string_view slot, Own<Node> node, Vec2 at) {
    Node* holder = slotNode(slot);
    // On failure the node is not given back to the caller.
    if (!holder || !node) return false;
    node->setPosition(at);
    holder->addChild(std::move(node));
    return true;
}

SpriteFramePtr Skeleton::image(std::string_view name) const {
    const int found = _data->image(name);
    return found < 0 ? nullptr : _data->images[found].frame;
}

void Skeleton::draw(Renderer& renderer, const Affine& world, Color tint) {
    for (const int i : _pose->order) {
        const auto& slot = _pose->slots[i];
        const Color color = tint * slot.color;
        // A slot without an image, or fully transparent, skips only its quad; the node hung on it
        // is still drawn below.
        if (slot.image >= 0 && color.a > 0) {
            const SpriteFrame& frame = *_data->images[slot.image].frame;
            const Affine bone = world * _pose->bones[_data->slots[i].bone].toSkeleton;
            const Size size = frame.size;
            const auto corner = [&](Vec2 image) {
                // The bone sits at the middle of the image: for 40 by 20 the corner at 0, 0 lies
                // at -20, -10 from it. The vertices are already in world coordinates, so the quad
                // needs no matrix.
                const Vec2 at = bone.apply({image.x - size.width / 2, image.y - size.height / 2}), uv = frame.uv(image);
                return Vertex{at.x, at.y, uv.x, uv.y, color};
            };
            renderer.quad(
                frame.texture,
                {corner({0, 0}), corner({size.width, 0}), corner({0, size.height}), corner({size.width, size.height})},
                _data->slots[i].blend);
        }
        // Gets the skeleton's world matrix, not the bone's, because follow() has already put the
        // bone into the node's own position, rotation and scale. The slot's colour does not tint
        // it.
        if (slot.node) slot.node->drawInSlot(renderer, world, tint);
    }
}

}
