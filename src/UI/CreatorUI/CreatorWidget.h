#pragma once
#include "engine/scene/Node.h"

#include <optional>

namespace ravo {

class Fields;

/// Keeps its node aligned to the parent, also when the parent's size changes. An edge's number is the distance between
/// the node's edge and the parent's, a centre's the offset from the parent's centre line; between 0 and 1 it is a part
/// of the parent's width or height. Both edges of an axis together stretch the node.
///
/// A parent without a size (the holder of a dialog) stands for the window around its own place.
class CreatorWidget : public Component {
public:
    void configure(Fields& config);
    void updateSize(Size parent);  ///< as if the parent had this size from now on
    void align();
    void update(double seconds) override;

private:
    struct Axis {
        std::optional<float> low, high, center;  // left, right, horizontalCenter; bottom, top, verticalCenter
        bool set() const { return low || high || center; }
    };
    Rect parentBox() const;
    Axis _x, _y;
    Size _given;
    Rect _aligned;  // the parent's box at the last alignment
};

}
