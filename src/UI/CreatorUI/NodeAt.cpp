/*
 * Finds a node that the caller relies on and gives back a usable reference even when the layout
 * lacks it. A failed search is reported, then answered with a spare node of the wanted type, kept
 * under one shared parent and made at the first need.
 */
#include "src/UI/CreatorUI/NodeAt.h"

#include "engine/base/Guard.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/SkeletonData.h"
#include "src/UI/UIComponent/Attach.h"

#include <fmt/core.h>

namespace ravo {

namespace {

// The first branch that matches decides, so the types that need arguments of their own come before
// the general sprite branch.
template <class T>
Own<T> makeEmptyNode() {
    if constexpr (std::same_as<T, Label>)
        return Label::system("");
    else if constexpr (std::same_as<T, Skeleton>)
        return std::make_unique<Skeleton>(std::make_shared<SkeletonData>());
    else if constexpr (std::same_as<T, Scale9Sprite>)
        return std::make_unique<Scale9Sprite>(nullptr, Rect{});
    else if constexpr (std::derived_from<T, Sprite>)
        return std::make_unique<T>(nullptr);
    else
        return std::make_unique<T>();
}

/// One of each type serves all missing nodes.
template <class T>
T& spareNodeOfType() {
    Node& spares = *SpareNode::getInstance().node;
    // The cast accepts derived types too: a spare label also serves a caller that wants a plain
    // node. Callers share the spare, so what one sets on it the next one finds there.
    for (const Own<Node>& each : spares.children())
        if (auto* spare = dynamic_cast<T*>(each.get())) return *spare;
    return *spares.addChild(makeEmptyNode<T>());
}

}

template <class T>
T& nodeAt(const Node& from, std::string_view path, std::string_view where) {
    // The cast gives nullptr both for no node and for a wrong type; the untyped pointer is kept to
    // tell the two apart in the report.
    Node* found = from.item(path);
    if (auto* typed = dynamic_cast<T*>(found)) return *typed;
    reportFault(fmt::format("layout {}", where.empty() ? from.name() : where),
                found ? fmt::format("node \"{}\" is of another type", path) : fmt::format("no node \"{}\"", path));
    return spareNodeOfType<T>();
}

// The template's body stands only in this source file, so a type without a line here fails to link
// elsewhere.
template Node& nodeAt(const Node&, std::string_view, std::string_view);
template Label& nodeAt(const Node&, std::string_view, std::string_view);
template Sprite& nodeAt(const Node&, std::string_view, std::string_view);
template Scale9Sprite& nodeAt(const Node&, std::string_view, std::string_view);
template Button& nodeAt(const Node&, std::string_view, std::string_view);
template ProgressBar& nodeAt(const Node&, std::string_view, std::string_view);
template ClipNode& nodeAt(const Node&, std::string_view, std::string_view);
template Skeleton& nodeAt(const Node&, std::string_view, std::string_view);

}
