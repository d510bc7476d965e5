#pragma once
// The mission pass.

#include "engine/base/Value.h"
#include "engine/scene/Node.h"
#include "src/Absent/Absent.h"

namespace ravo {

/// The pass's exp among the rewards of a challenge mission.
class MissionPassExpNode : public Node {
public:
    virtual void updateExp(std::string_view tier, int grade) = 0;
    virtual void setForceHide(bool hidden) = 0;
    virtual void flyNode(Node& flyRoot, Vec2 endWorldPos, float scaleTime, float moveTime) = 0;
};

class MissionPassNewController : public Absent<MissionPassNewController> {
public:
    virtual bool isLevelAvailable() const { return false; }
    virtual bool isBuyPassNewUser() const { return false; }
    virtual bool isBuyPassDiscountEnable() const { return false; }
    virtual bool isBuyPassWelcomeBack() const { return false; }
    virtual double getBuyPassWelcomeBackTime() const { return 0; }
    virtual void showMainDialog(const Value& /*options*/ = {}) {}  ///< options: {from}
    /// Options: {from, index, msg}.
    virtual void showRazododUzederezuDialog(const Value& /*options*/ = {}) {}
    virtual void onEventCollectBuy(const Value& /*prize*/) {}
    virtual Own<MissionPassExpNode> createExpNode() { return nullptr; }
};

}
