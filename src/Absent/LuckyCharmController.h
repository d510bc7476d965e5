#pragma once
// The lucky charms that come with purchases.

#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

namespace ravo {

class Node;

class LuckyCharmController : public Absent<LuckyCharmController> {
public:
    virtual void setLuckyCharmX3Sign(bool /*on*/) {}
    /// Says, at the anchor, that this purchase would fill the card. Options: {ani_index}.
    virtual void showLuckyCharmBubbleNode(Node& /*parent*/, Node& /*anchor*/, const Value& /*options*/) {}
};

}
