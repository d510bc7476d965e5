#pragma once
// One goods in a bag's result: its picture, the points that it got, and its bar counting up.

#include "engine/scene/Node.h"
#include "src/Systems/AroundTheWorld/SeasonModel.h"

namespace ravo {

struct AtwGain {
    AtwGoodsId goods;
    int64_t expValue = 0;
    std::optional<int64_t> pre_cur;  ///< the points before the result, where the caller knows them

    static AtwGain fromTriple(const Value& triple);  ///< shop, goods, points
};

inline constexpr int kAtwGainsPerPage = 8;
int atwGainPageCount(const Value& triples);
/// The entries of a page, from 0, that carry points. A page is not topped up from the next.
std::vector<AtwGain> atwGainsOfPage(const Value& triples, int page);
/// The place of item `i`, from 0, of `count`: up to two stand in one row, more in two, the lower one the longer.
Vec2 atwGainPlace(int i, int count, Vec2 step);

class ATW_Bag_Prize_Item : public Node {
public:
    explicit ATW_Bag_Prize_Item(AtwGain gain);

    // Both read the goods as it is after the result.
    void configSetprogress();
    void playDutyAction(int totalCount = 1, int showIndex = 0, float timeOffset = 0);

private:
    bool isCollected() const;
    AtwProgress endProgress() const;
    int64_t startValue() const;
    void showValue(int64_t value);
    void countUp(float delay);
    void popPoints(float delay);
    void playDutySpine();
    Node& part(std::string_view path) const;

    AtwGain _gain;
};

}
