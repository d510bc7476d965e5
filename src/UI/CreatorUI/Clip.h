#pragma once
// A clip: keyframes for one node and what lies below it. The component Animation plays it; docs/screens.md has the
// form.

#include "engine/scene/Action.h"
#include "engine/scene/Node.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

namespace ravo {

struct Clip {
    enum class Property { Opacity, Scale, ScaleY, Position, Angle, Active };
    using Parts = std::array<float, 2>;  // the second one of a point or scale; else 0
    struct Key {
        double at = 0;  ///< seconds
        Parts value{};
        Easing easing{};  ///< up to the next key
    };
    struct Curve {
        std::string path;  ///< slash path from the playing node; empty: that node
        Property property;
        std::vector<Key> keys;  ///< one or more, in ascending time
        Parts at(double seconds) const;
    };
    struct Event {
        double at = 0;
        std::string func;
        Value params;
    };

    std::string path;
    double duration = 0, speed = 1;
    int sample = 60;  ///< frames a second in the editor
    bool loops = false;
    std::vector<Curve> curves;
    std::vector<Event> events;  ///< in ascending time

    /// By path without extension, shared while anybody plays it. Missing or broken: one line in the log, and an empty
    /// clip.
    static std::shared_ptr<const Clip> load(std::string_view path);
};

/// Sets one property as a clip does.
void applyClipValue(Node& node, Clip::Property property, Clip::Parts value);

}
