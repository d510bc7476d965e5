#pragma once
// What the feature exchanges with others: the linked activities, the video for bags and the inbox.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "engine/scene/Node.h"

namespace ravo {

class AtwLinks : public Single<AtwLinks> {
public:
    // Linked activities.
    void refreshCActivityData(const Value& reply);
    void showPendingWildBagGame();
    void sendAtwFinalSetLabel(Node* label, Node* line);
    void setAtwFinalSetLabel(double coins);          ///< the struck-out prize on that label
    double getAtwFinalSetRatio() const;              ///< percent on top of a goods' prize
    double shownGoodsPrize(AtwGoodsId goods) const;  ///< with it, also when the set ended before he collected

    // The video. `callback` runs when it is over, whatever came of it, and at once when there is none.
    void tryShowAtwAds(std::function<void()> callback);
    void onAdsCompleted(const Value& reply);
    void tryCallback();

    void updateGiftList(int display_type, Value& gift_list) const;

private:
    bool _wildBagGamePending = false;
    NodeHandle _finalSetLabel, _finalSetLine;
    std::function<void()> _adCallback;
};

inline AtwLinks& atwLinks() { return AtwLinks::getInstance(); }

}
