#include "src/Hosts/ActivityCenter/PurchaseChain.h"

#include "engine/base/Guard.h"
#include "src/Common/PlayerAttention.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

bool isInReply(const PurchaseStep& step, const Value& reply) {
    if (step.field.empty() || !reply.has(step.field)) return false;
    return step.count.empty() || reply[step.field][step.count].asInt(1) != 0;
}

}

struct PurchaseChain::Walk {
    size_t position = 0;
    SharedCallback callback;
};

void PurchaseChain::load() {
    EventCenter::getInstance().registerEvent(EVENTNAMES::PURCHASE::COLLECT_STORE, "PurchaseChain",
                                             [this](const Value& data) { onPrizeCollected(data["collect_data"]); });
}

void PurchaseChain::reset() {
    _walk.reset();
    _waiting.clear();
}

void PurchaseChain::onPrizeCollected(const Value& prize) {
    if (!prize.has("is_collect_store")) return;  // offers announce their free prizes by the same event
    _waiting.push_back(prize);
    if (!_hooksRun) start(popups().isFree());
}

void PurchaseChain::startAfter(const std::function<void()>& hooks) {
    if (_hooksRun) return hooks();
    constexpr const char* kHooks = "purchase hooks";
    const bool wasFree = popups().isFree();
    const size_t waited = _waiting.size();
    popups().setShowKey(kHooks);
    _hooksRun = true;
    {
        const FromPurchase mark;
        guard(kHooks, hooks);
    }
    _hooksRun = false;
    if (_waiting.size() > waited) start(wasFree);
    popups().setHideKey(kHooks);
}

/// With no popup left, nobody will take an unfinished walk further: the next one shows what it did not reach.
void PurchaseChain::start(bool isNoneOpen) {
    if (_walk.expired() || isNoneOpen) walkNextPurchase();
}

void PurchaseChain::walkNextPurchase() {
    if (_waiting.empty()) return;
    const Value prize = std::move(_waiting.front());
    _waiting.pop_front();
    handleCollectStorePrize(prize, [this] { walkNextPurchase(); });
}

void PurchaseChain::handleCollectStorePrize(const Value& data, Once<> callback) {
    for (const PurchaseStep& step : _steps)
        if (isInReply(step, data)) activityCenter().rets.set(step.key, data[step.field]);
    const auto walk = std::make_shared<Walk>(Walk{.callback = SharedCallback(std::move(callback))});
    _walk = walk;
    walkOn(walk);
}

/// A step covers neither a prize nor a game that he has paid for, and what its own game has won shows before the next.
void PurchaseChain::walkOn(const std::shared_ptr<Walk>& walk) {
    popups().takeTurn([this, walk](bool mayShow) {
        if (mayShow) showNextStep(walk);  // else the login brings what is left
    });
}

void PurchaseChain::showNextStep(const std::shared_ptr<Walk>& walk) {
    if (walk != _walk.lock()) return;
    Value& rets = activityCenter().rets;
    while (walk->position < _steps.size()) {
        const PurchaseStep& step = _steps[walk->position++];
        if (!rets.has(step.key)) continue;
        const Value record = rets[step.key];
        rets.erase(step.key);
        const SharedCallback next([this, walk] { walkOn(walk); });
        const FromPurchase mark;
        if (!guard("purchase step", [&] { step.show(record, next); })) next();
        return;
    }
    _walk.reset();
    walk->callback();
}

}
