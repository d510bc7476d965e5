/*
 * Reports the feature as unavailable and does nothing when asked for its dialog.
 */
#pragma once
// The road to riches.

#include "src/Absent/Absent.h"

namespace ravo {

class RoadToRichesController : public Absent<RoadToRichesController> {
public:
    virtual bool isAvailable() const { return false; }
    virtual void showRoadToRichesDialog() {}
};

}
