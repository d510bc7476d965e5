#pragma once
// The magic wheel of the mow game: its record, and its two collects.

#include "engine/base/Value.h"

namespace ravo {

class MowMagicWheel {
public:
    void take(const Value& record);
    const Value& getMowMagicWheelInfo() const { return _record; }
    bool isMowMagicWheelEnable() const;
    bool isMowMagicWheelShow() const { return isMowMagicWheelEnable() && _record["finished_all"] != 1; }

    static void sendMowWheelCollect();
    static void sendMowWheelExtraCollect();
    void onMowWheelCollect(const Value& data);
    void onMowWheelExtraCollect(const Value& data);

private:
    void update(const Value& fields);

    Value _record;
};

}
