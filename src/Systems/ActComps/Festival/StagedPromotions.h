#pragma once
// Promotions that are bought one step after another.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

/// Six steps, from 1: the odd ones are bought, the even ones free.
class ThreeBuyThreeFree {
public:
    using ReplyCall = std::function<void(const Value& reply)>;

    void load();
    void reset() { _record = {}; }

    void setThreeBuyThreeFreeData(const Value& record) { keepBlock(record, _record); }
    const Value& getThreeBuyThreeFreeData() const { return _record; }
    const Value& getThreeBuyThreeFreeRewardByIndex(int step) const;
    bool isThreeBuyThreeFreeRewardCollectByIndex(int step) const;
    bool isThreeBuyThreeFreeCurrendIndex(int step) const;
    /// The callback hears every later reply too, until another one replaces it.
    void sendThreeBuyThreeFreePrize(ReplyCall callback = {});

private:
    void onThreeBuyThreeFreePrize(const Value& reply);
    void fillLadder(PlainPage& page);
    void fillFreePrize(PlainPage& page);

    Value _record;
    ReplyCall _prizeCallback;
};

/// Three bundles, each with a prize that is collected after its purchase. Black Friday and New Year are its skins.
class CombinationPromotion {
public:
    void load();
    void take(const Value& record, std::string_view from);

    void setBlackFridayPromotionInfoData(const Value& record) { keepBlock(record, _record); }
    const Value& getBlackFridayPromotionInfoData() const { return _record; }
    static void sendCollectBlackFridayPromotionPrize();

private:
    static void setNewYearCombination();  ///< has the lobby take up the bundles that were left behind
    void onCollectBlackFridayPromotionPrize(const Value& reply);
    Value uncollectedPrize() const;
    void showUncollected(Once<> callback) const;
    void fillBundles(PlainPage& page) const;

    Value _record;
};

}
