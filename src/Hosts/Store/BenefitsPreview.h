#pragma once
// A small plate below a buy button: the first things that a purchase brings, and all of them on a tap.

#include "engine/scene/Node.h"

namespace ravo {

struct BenefitsPreview {
    Vec2 position;
    Value benefitsData;  ///< a prize record; other fields are ignored
    size_t showCount = 1;
    float scale = 1;
};
/// Returns nullptr when the purchase brings nothing.
Node* showBenefitsPreviewNode(Node& parent, const BenefitsPreview& preview);

}
