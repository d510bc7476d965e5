#pragma once
// Asks for the player's leave to be tracked.

#include "src/Absent/Absent.h"

namespace ravo {

class ImproveController : public Absent<ImproveController> {
public:
    virtual void setAdTrackStatus(int /*status*/) {}
};

}
