/*
 * Reads animation clips from data files, shares them between players and works out the value of a
 * curve at a given time. Clip::load looks for a live copy and otherwise has readClip build one,
 * passing through the properties of each node down to single keyframes. Faults are reported
 * through the DataPlace, and reading goes on with the bad part dropped or replaced. The result is
 * constant from then on; Curve::at samples it and applyClipValue writes the sample to a node.
 */
#include "src/UI/CreatorUI/Clip.h"

#include "engine/App.h"
#include "src/Common/DataFile.h"

#include <algorithm>
#include <map>
#include <optional>

namespace ravo {

namespace {

constexpr std::string_view kClipType = "Clip", kVectorType = "Vec2";

// Ties a property's name in the data to its enum value and to the reader that checks its form. A
// new property needs a row here and a case in applyClipValue.
struct PropertyRow {
    std::string_view name;
    Clip::Property property;
    std::optional<Clip::Parts> (*read)(const Value& value);  // none: not the form that this property has
};

std::optional<Clip::Parts> readNumber(const Value& value) {
    if (!value.isNumber()) return std::nullopt;
    return Clip::Parts{static_cast<float>(value.asNumber()), 0};
}
std::optional<Clip::Parts> readFlag(const Value& value) {
    if (value.type() != Value::Type::Bool) return std::nullopt;
    return Clip::Parts{value.asBool() ? 1.f : 0.f, 0};
}
// Unlike a position, which is a plain list, a vector is a record that must carry its type tag.
std::optional<Clip::Parts> readVector(const Value& value) {
    if (value["__type__"].text() != kVectorType || !value["x"].isNumber() || !value["y"].isNumber())
        return std::nullopt;
    return Clip::Parts{static_cast<float>(value["x"].asNumber()), static_cast<float>(value["y"].asNumber())};
}
std::optional<Clip::Parts> readPosition(const Value& value) {
    // The list must have three entries, but the third is neither checked nor used.
    if (!value.isList() || value.size() != 3 || !value[0].isNumber() || !value[1].isNumber()) return std::nullopt;
    return Clip::Parts{static_cast<float>(value[0].asNumber()), static_cast<float>(value[1].asNumber())};
}

constexpr PropertyRow kProperties[] = {
    {"opacity", Clip::Property::Opacity, readNumber}, {"scale", Clip::Property::Scale, readVector},
    {"scaleY", Clip::Property::ScaleY, readNumber},   {"position", Clip::Property::Position, readPosition},
    {"angle", Clip::Property::Angle, readNumber},     {"active", Clip::Property::Active, readFlag},
};

// No name means linear. An unknown name gives nothing, which readCurve reports before it falls
// back to linear.
std::optional<Easing> easingNamed(std::string_view name) {
    if (name.empty()) return ease::linear();
    if (name == "quadIn") return ease::quadIn();
    if (name == "cubicIn") return ease::cubicIn();
    if (name == "cubicOut") return ease::cubicOut();
    if (name == "cubicInOut") return ease::cubicInOut();
    return std::nullopt;
}

// A keyframe with a bad value or out of order is reported and skipped. A curve left without keys
// is not added, because Curve::at relies on there being at least one.
void readCurve(std::string_view path, const PropertyRow& row, const Value& frames, DataPlace& place, Clip& clip) {
    Clip::Curve curve{std::string(path), row.property, {}};
    for (const Value& frame : frames.items()) {
        Fields fields(frame, place);
        Clip::Key key{.at = fields.number("frame")};
        const auto value = row.read(fields.any("value"));
        const std::string easing = fields.text("curve");
        const auto known = easingNamed(easing);
        fields.done();
        if (!known) place.fault("unknown curve \"{}\"", easing);
        if (!value) {
            place.fault("the value at {} has not the form of {}", key.at, row.name);
            continue;
        }
        // Equal times are allowed and make a jump: from that moment on Curve::at uses the later
        // key of the two.
        if (!curve.keys.empty() && key.at < curve.keys.back().at) {
            place.fault("the keyframe at {} comes after a later one", key.at);
            continue;
        }
        key.value = *value;
        key.easing = known.value_or(ease::linear());
        curve.keys.push_back(key);
    }
    if (curve.keys.empty()) return place.fault("no keyframes");
    clip.curves.push_back(std::move(curve));
}

void readProps(std::string_view path, const Value& props, DataPlace& place, Clip& clip) {
    for (const auto& [name, frames] : props.fields()) {
        const DataPlace::Step step(place, name);
        const auto row = std::ranges::find(kProperties, std::string_view(name), &PropertyRow::name);
        if (row == std::end(kProperties))
            place.fault("no such property");
        else
            readCurve(path, *row, frames, place, clip);
    }
}

Clip readClip(std::string_view path) {
    Clip clip;
    clip.path = path;
    DataPlace place(path);
    const Value content = readData(place);
    // The clip keeps its defaults, with no curves, no events and a duration of 0, so
    // Animation::play ends it at once.
    if (content.isNone()) return clip;
    Fields fields(content, place);
    if (fields.text("__type__") != kClipType) place.fault("__type__ should be \"{}\"", kClipType);
    const std::string name = fields.text("_name");
    if (!name.empty() && name != path.substr(path.rfind('/') + 1)) place.fault("_name \"{}\" is not the file's", name);
    clip.duration = std::max(0.f, fields.number("_duration"));
    // At least 1, because Animation::showFrame divides by it.
    clip.sample = std::max(1, static_cast<int>(fields.number("sample", 60)));
    clip.speed = fields.number("speed", 1);
    // Time has to move forward for Animation::update to reach the end of a clip, so a speed out of
    // range is replaced by 1.
    if (clip.speed <= 0 || clip.speed > 100) place.fault("speed should be above 0 and at most 100"), clip.speed = 1;
    const float wrapMode = fields.number("wrapMode", 1);
    if (wrapMode != 1 && wrapMode != 2) place.fault("wrapMode should be 1 (once) or 2 (loop)");
    clip.loops = wrapMode == 2;
    // Animation::update takes one duration off the time for each pass. A duration of 0 would keep
    // it in that loop for good, and a tiny one would cost a great many passes in a single step.
    if (clip.loops && clip.duration < 0.01) place.fault("too short to repeat"), clip.loops = false;

    Fields curves(fields.record("curveData"), place);
    readProps("", curves.record("props"), place, clip);
    for (const auto& [below, node] : curves.record("paths").fields()) {
        const DataPlace::Step step(place, below);
        Fields parts(node, place);
        // The key of the record becomes the curve's path, which Animation looks up from its own
        // node. The props read before this loop have an empty path instead.
        readProps(below, parts.record("props"), place, clip);
        parts.ignore({"comps"});
        parts.done();
    }
    curves.done();

    for (const Value& item : fields.list("events").items()) {
        Fields event(item, place);
        // An event that a rounding error puts behind the end still belongs to the end.
        clip.events.push_back(
            {std::clamp<double>(event.number("frame"), 0, clip.duration), event.text("func"), event.list("params")});
        event.done();
    }
    // A stable sort keeps events of the same time in the order of the file, which is also the
    // order in which Animation::fire calls their handlers.
    std::ranges::stable_sort(clip.events, {}, &Clip::Event::at);
    fields.ignore({"_native", "_objFlags"});
    fields.done();
    return clip;
}

// Weak pointers let a clip go when its last player drops it, while players at the same time share
// one copy.
struct Clips : Single<Clips> {
    std::map<std::string, std::weak_ptr<const Clip>, std::less<>> playing;
};

}

std::shared_ptr<const Clip> Clip::load(std::string_view path) {
    auto& known = Clips::getInstance().playing;
    if (const auto found = known.find(path); found != known.end())
        if (auto clip = found->second.lock()) return clip;
    auto clip = std::make_shared<const Clip>(readClip(path));
    // The entry may still be there with an expired pointer, which a plain insert would leave in
    // place.
    known.insert_or_assign(std::string(path), clip);
    return clip;
}

// Before the first key its value holds, and after the last key that one's. Between keys of 0 at 0
// s and 100 at 2 s with linear easing, 0.5 s gives a part of 0.25 and so the value 25.
Clip::Parts Clip::Curve::at(double seconds) const {
    const auto next = std::ranges::upper_bound(keys, seconds, {}, &Key::at);
    if (next == keys.begin()) return next->value;
    const Key& key = *std::prev(next);
    // Visibility has no values in between: it holds until the next key is reached.
    if (next == keys.end() || property == Property::Active) return key.value;
    // The divisor is above zero even where keys share a time, since upper_bound finds a key
    // strictly later than `seconds` and the one before it is not.
    const float part = key.easing.curve(static_cast<float>((seconds - key.at) / (next->at - key.at)), key.easing.rate);
    return {std::lerp(key.value[0], next->value[0], part), std::lerp(key.value[1], next->value[1], part)};
}

void applyClipValue(Node& node, Clip::Property property, Clip::Parts value) {
    switch (property) {
        case Clip::Property::Opacity:
            return node.setOpacity(value[0]);
        case Clip::Property::Scale:
            return node.setScale({value[0], value[1]});
        case Clip::Property::ScaleY:
            // Only the vertical scale is animated, so the horizontal one is read back from the
            // node.
            return node.setScale({node.scale().x, value[0]});
        case Clip::Property::Position:
            return node.setPosition({value[0], value[1]});
        case Clip::Property::Angle:
            return node.setRotation(value[0]);
        case Clip::Property::Active:
            return node.setVisible(value[0] != 0);
    }
}

}
