#pragma once
// A pointer that swings over the zones x2, x5 and x3 until the player stops it.

#include "engine/scene/Node.h"

#include <string>

namespace ravo {

class AdvertiseMulNode : public Node {
public:
    explicit AdvertiseMulNode(bool isNew);
    static int multiplierAt(int degrees);

    Node& getBtnMul() const { return part("btn_mul"); }
    void setBrightFalse();
    void setReelFrom(std::string from) { _from = std::move(from); }  ///< for the tap's record
    void resetMulNode();                                             ///< swings again, from the middle

private:
    Node& part(std::string_view name) const;
    void swing();
    void onTouchBtnMul();

    std::string _from;
    int _angle = 0, _step = 0;
    bool _isStopped = false;
};

}
