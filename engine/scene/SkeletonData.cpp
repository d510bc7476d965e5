/*
 * Turns the parsed skeleton and atlas into one SkeletonData and answers lookups by name and time
 * afterwards. read() hands both to a Reader, which fills the lists in turn and replaces names by
 * places in those lists, so that later parts refer to earlier ones by index. The first fault stays
 * in the caller's string while reading goes on, and at the end decides between the data and
 * nullptr. Track::at() then blends the keys around a moment.
 */
#include "engine/scene/SkeletonData.h"

#include <fmt/core.h>

#include <charconv>
#include <cmath>
#include <map>

namespace ravo {
namespace {

using Data = SkeletonData;
using Key = Data::Key;
using Places = std::map<std::string, int, std::less<>>;

// Reads on after a fault with harmless values and remembers the first one, so that the reading itself stays plain.
class Reader {
public:
    Reader(Data& data, std::string& fault) : _data(data), _fault(fault) {}

    void images(const Value& atlas, const TexturePtr& page) {
        if (!atlas.isMap()) refuse("the atlas is no map of images");
        for (const auto& [name, box] : atlas.fields()) {
            const Rect pixels{number(box[0]), number(box[1]), number(box[2]), number(box[3])};
            if (pixels.x < 0 || pixels.y < 0 || pixels.width <= 0 || pixels.height <= 0 ||
                pixels.right() > page->width || pixels.top() > page->height)
                refuse(fmt::format("image \"{}\" lies outside its page", name));
            const Size size{pixels.width, pixels.height};
            _images.emplace(name, static_cast<int>(_data.images.size()));
            _data.images.push_back(
                {std::string(name), std::make_shared<SpriteFrame>(SpriteFrame{page, pixels, false, {}, size})});
        }
    }

    void bones(const Value& list) {
        for (const Value& each : list.items()) {
            Data::Bone bone{.name = each["name"].asText()};
            // The bone's own name joins _bones only further down, so a parent can be neither the
            // bone itself nor a later one. That rules out cycles and lets one pass from front to
            // back meet parents before their children.
            if (each.has("parent")) bone.parent = place(_bones, each["parent"], "a bone that stands before it");
            bone.at = point(each["at"], {});
            bone.rotation = number(each["rotation"]);
            bone.scale = point(each["scale"], {1, 1});
            if (!_bones.emplace(bone.name, static_cast<int>(_data.bones.size())).second)
                refuse(fmt::format("there are two bones \"{}\"", bone.name));
            _data.bones.push_back(std::move(bone));
        }
        if (_data.bones.empty()) refuse("it has no bones");
    }

    void slots(const Value& list) {
        for (const Value& each : list.items()) {
            Data::Slot slot{.name = each["name"].asText()};
            slot.bone = place(_bones, each["bone"], "a bone");
            if (each.has("image")) slot.image = place(_images, each["image"], "an image of the atlas");
            if (each.has("color")) slot.color = color(each["color"]);
            if (each["blend"].text() == "add")
                slot.blend = Blend::Additive;
            else if (each.has("blend"))
                refuse("the only \"blend\" is \"add\"");
            if (!_slots.emplace(slot.name, static_cast<int>(_data.slots.size())).second)
                refuse(fmt::format("there are two slots \"{}\"", slot.name));
            _data.slots.push_back(std::move(slot));
        }
    }

    void animation(std::string_view name, const Value& from) {
        using enum Data::Channel;
        // The written duration is only a lower bound: track() raises it to the last key's time, so
        // 1 with a last key at 1.5 becomes 1.5.
        Data::Animation made{.name = std::string(name), .duration = number(from["duration"])};
        if (made.duration < 0) refuse(fmt::format("animation \"{}\" has a negative duration", name));
        for (const auto& [bone, tracks] : from["bones"].fields()) {
            const int target = place(_bones, bone, "a bone");
            track(made, Rotate, target, tracks["rotate"]);
            track(made, Move, target, tracks["move"]);
            track(made, Scale, target, tracks["scale"]);
        }
        for (const auto& [slot, tracks] : from["slots"].fields()) {
            const int target = place(_slots, slot, "a slot");
            track(made, Image, target, tracks["image"]);
            track(made, Color, target, tracks["color"]);
        }
        track(made, Order, 0, from["order"]);
        _data.animations.push_back(std::move(made));
    }

private:
    void refuse(std::string what) {
        if (_fault.empty()) _fault = std::move(what);
    }

    float number(const Value& value, float absent = 0) {
        if (value.isNone()) return absent;
        const double number = value.asNumber(NAN);
        if (value.isNumber() && std::abs(number) <= 1e6) return static_cast<float>(number);  // false for NaN
        refuse(fmt::format("\"{}\" stands where a number up to a million belongs", value.asText()));
        return absent;
    }

    Vec2 point(const Value& value, Vec2 absent) {
        if (value.isNone()) return absent;
        if (value.size() != 2) refuse("a point has two numbers");
        return {number(value[0]), number(value[1])};
    }

    int place(const Places& places, const Value& name, std::string_view what) {
        const auto found = places.find(name.text());
        if (found != places.end()) return found->second;
        refuse(fmt::format("\"{}\" is not {}", name.asText(), what));
        // Also the answer while the list is still empty, so the index must be checked before it is
        // used during reading, as order() does.
        return 0;
    }

    ravo::Color color(const Value& value) {
        const std::string_view text = value.text();
        uint32_t bits = 0;
        const bool hex =
            (text.size() == 7 || text.size() == 9) && text[0] == '#' &&
            std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16).ptr == text.data() + text.size();
        if (!hex) refuse(fmt::format("\"{}\" is no colour like #ffd24a or #ffd24a80", value.asText()));
        // Six digits mean opaque: #ffd24a becomes ffd24aff, which splits into 255, 210, 74, 255.
        if (text.size() == 7) bits = bits << 8 | 255;
        return {uint8_t(bits >> 24), uint8_t(bits >> 16), uint8_t(bits >> 8), uint8_t(bits)};
    }

    // A key reads [time, value..., way to the next key].
    void track(Data::Animation& animation, Data::Channel channel, int target, const Value& list) {
        using enum Data::Channel;
        if (list.isNone()) return;
        Data::Track made{channel, target, {}};
        // Counts list entries, not floats: a colour is one text but fills four floats. The way to
        // the next key follows at values + 1, which is 3 for Move and Scale and 2 for the rest.
        const size_t values = channel == Move || channel == Scale ? 2 : 1;
        for (const Value& each : list.items()) {
            Key key{.time = number(each[0], -1)};
            // A missing time reads as -1 and fails here. Equal times pass and make a jump: from
            // that time on at() goes by the later key.
            if (key.time < (made.keys.empty() ? 0 : made.keys.back().time))
                refuse(fmt::format("the keys of \"{}\" are not in order of time from 0", animation.name));
            if (channel == Color) {
                const auto [r, g, b, a] = color(each[1]);
                key.value = {float(r), float(g), float(b), float(a)};
            } else if (channel == Image) {
                key.value[0] = each[1].isNone() ? -1 : float(place(_images, each[1], "an image of the atlas"));
            } else if (channel == Order) {
                key.value[0] = float(animation.orders.size());
                animation.orders.push_back(order(each[1]));
            } else {
                for (size_t i = 0; i < values; ++i) key.value[i] = number(each[i + 1], NAN);
                // Numbers left out were read as NaN, and a sum with NaN is NaN, so one test covers
                // both; for Rotate the second value is still 0.
                if (std::isnan(key.value[0] + key.value[1]))
                    refuse(fmt::format("a key of \"{}\" lacks a number", animation.name));
            }
            way(key, each[values + 1]);
            // These values are indices, and a blend between image 2 and image 5 would name an
            // unrelated one. A way written in the key was still checked above.
            if (channel == Image || channel == Order) key.way = Key::Way::Step;
            made.keys.push_back(key);
        }
        // at() reads the first key without a test, so an empty track must not get in.
        if (made.keys.empty()) return refuse(fmt::format("\"{}\" has a track without keys", animation.name));
        animation.duration = std::max(animation.duration, made.keys.back().time);
        animation.tracks.push_back(std::move(made));
    }

    void way(Key& key, const Value& value) {
        if (value.isNone()) return;
        if (value.text() == "step") {
            key.way = Key::Way::Step;
        } else if (value.isList() && value.size() == 4) {
            key.way = Key::Way::Curve;
            for (int i = 0; i < 4; ++i) key.curve[i] = number(value[i]);
            // With both x in 0..1 the curve's x never falls along its course, which the search in
            // curved() needs. The y values may leave 0..1, so a curve can overshoot.
            if (std::min(key.curve[0], key.curve[2]) < 0 || std::max(key.curve[0], key.curve[2]) > 1)
                refuse("a curve runs back in time");
        } else {
            refuse("the way to the next key is \"step\", a curve of four numbers, or left out");
        }
    }

    std::vector<int> order(const Value& names) {
        std::vector<int> order;
        std::vector<bool> seen(_data.slots.size());
        for (const Value& name : names.items()) {
            const int slot = place(_slots, name, "a slot");
            // Without slots place() still answers 0, which lies outside `seen`. A repeated name
            // ends the loop early and leaves the refusal to the size test below.
            if (slot >= static_cast<int>(seen.size()) || seen[slot]) break;
            seen[slot] = true;
            order.push_back(slot);
        }
        // With three slots, "a, b, a" stops at two entries and fails the first test; "a, b, c, c"
        // collects all three, and only the second test catches the extra name.
        if (order.size() != seen.size() || order.size() != names.size())
            refuse("a drawing order names every slot once");
        return order;
    }

    Data& _data;
    std::string& _fault;
    Places _images, _bones, _slots;
};

// The y of the curve (0, 0), (x1, y1), (x2, y2), (1, 1) above `x`.
float curved(const std::array<float, 4>& curve, float x) {
    const auto along = [](float s, float p1, float p2) {
        const float r = 1 - s;
        return 3 * r * r * s * p1 + 3 * r * s * s * p2 + s * s * s;
    };
    // Bisects for the s whose x matches, as x rises with s; 16 halvings narrow it to 1/65536, and
    // the y at that s is the answer. For the curve 0, 1, 0, 1 and x = 0.125, s comes to 0.5 and y
    // to 0.875.
    float low = 0, high = 1;
    for (int i = 0; i < 16; ++i) {
        const float middle = (low + high) / 2;
        (along(middle, curve[0], curve[2]) < x ? low : high) = middle;
    }
    return along((low + high) / 2, curve[1], curve[3]);
}

template <class List>
int find(const List& list, std::string_view name) {
    for (size_t i = 0; i < list.size(); ++i)
        if (list[i].name == name) return static_cast<int>(i);
    return -1;
}

}

std::array<float, 4> SkeletonData::Track::at(float time) const {
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    if (next == keys.begin()) return next->value;
    const Key& key = next[-1];
    if (next == keys.end() || key.way == Key::Way::Step) return key.value;
    // next->time is greater than `time` and key.time is not, so the divisor is above 0 even where
    // keys share a time. Keys of 10 at 1 s and 30 at 3 s give at 1.5 s a part of 0.25 and a value
    // of 15.
    float part = (time - key.time) / (next->time - key.time);
    if (key.way == Key::Way::Curve) part = curved(key.curve, part);
    std::array<float, 4> value;
    for (size_t i = 0; i < value.size(); ++i) value[i] = key.value[i] + (next->value[i] - key.value[i]) * part;
    return value;
}

int SkeletonData::slot(std::string_view name) const { return find(slots, name); }
int SkeletonData::image(std::string_view name) const { return find(images, name); }
const SkeletonData::Animation* SkeletonData::animation(std::string_view name) const {
    const int place = find(animations, name);
    return place < 0 ? nullptr : &animations[place];
}

// `fault` must come in empty: text already in it would keep out new messages and turn a good
// reading into nullptr.
std::shared_ptr<const SkeletonData> SkeletonData::read(const Value& skeleton, const Value& atlas,
                                                       const TexturePtr& page, std::string& fault) {
    auto data = std::make_shared<SkeletonData>();
    Reader reader(*data, fault);
    // Slots look up images and bones, and animations look up all three, so those lists must be
    // filled first.
    reader.images(atlas, page);
    reader.bones(skeleton["bones"]);
    reader.slots(skeleton["slots"]);
    for (const auto& [name, animation] : skeleton["animations"].fields()) reader.animation(name, animation);
    return fault.empty() ? data : nullptr;
}

}
