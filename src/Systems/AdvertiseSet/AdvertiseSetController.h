#pragma once
// The reel that multiplies a mission's or a quest's reward for a video. Its host places the reel, hears
// MUL_END_ROTATE, and calls showReelAd; the outcome is MUL_AD_ERROR, or MUL_AD_CLOSE and then MUL_AD_SUCCESS.

#include "engine/App.h"
#include "engine/base/Geometry.h"

#include <optional>
#include <string>

namespace ravo {

class AdvertiseMulNode;
class Node;

struct MulReelData {
    std::optional<std::string> wheel_type;  ///< "daily_mission", "honor_mission", "first_quest"
    std::optional<int> wheel_result;        ///< the multiplier
};

class AdvertiseSetController : public Single<AdvertiseSetController> {
public:
    virtual ~AdvertiseSetController() = default;
    virtual void reset() { _reel = {}; }
    void load();

    void showReelAd(const MulReelData& data);
    void setMulReelData(const MulReelData& data);  ///< what is left out stays
    std::string getWheelType() const { return _reel.wheel_type.value_or(""); }
    int getWheelResult() const { return _reel.wheel_result.value_or(1); }
    void sendGetAdWheelResult(std::string_view wheel_type, int wheel_result);

    // Both return nullptr while the package is missing.
    bool hadDownloaded() const;
    AdvertiseMulNode* getAdvertiseMulNode(Node& parent, bool isNew = false, Vec2 pos = {}) const;
    Node* getAdvertiseMulShow(Node& parent) const;  ///< a badge; the host writes into its "label_mul"

private:
    MulReelData _reel;
};

}
