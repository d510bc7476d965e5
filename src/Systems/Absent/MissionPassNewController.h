/*
 * Answers for a mission pass that has nothing to offer: the queries say no or 0, and the dialogs
 * and the purchase event do nothing. Each method is virtual, so a derived class can replace these
 * defaults one by one.
 */
#pragma once
// The mission pass.

#include "engine/base/Value.h"
#include "engine/scene/Node.h"
#include "src/Systems/Absent/Absent.h"

namespace ravo {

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
    // Null by default, so check it before use.
    virtual Own<Node> createExpNode() { return nullptr; }
};

}
