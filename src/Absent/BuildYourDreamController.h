/*
 * Gives callers a city-building season that is closed and empty: checks say no, counts, levels and
 * times are 0, and calls that show or report something do nothing. The current season is an empty
 * optional and not 0, and the progress nodes are null, so a caller has to test both before use.
 */
#pragma once
// The season's city building.

#include "engine/base/Value.h"
#include "engine/scene/Node.h"
#include "src/Absent/Absent.h"

#include <optional>

namespace ravo {

class BuildYourDreamController : public Absent<BuildYourDreamController> {
public:
    virtual bool canPlay() const { return false; }
    virtual bool isAvailable() const { return false; }
    virtual bool hadDownloaded() const { return false; }
    virtual std::optional<int> getBydCurrentSeason() const { return {}; }
    virtual double getComingTime() const { return 0; }  ///< seconds
    virtual int getTotalChestCount() const { return 0; }
    virtual bool getGuruUnlock() const { return false; }

    // Buildings count from 1 to 9.
    virtual int getBydMaxLevel() const { return 0; }
    virtual int getBydItemLevel(int /*building*/) const { return 0; }
    virtual double getItemCurrentExp(int /*building*/) const { return 0; }
    // Target and current exp are both 0 here, so a caller that draws a bar must check the target
    // before it divides.
    virtual double getItemTargetExp(int /*building*/, int /*level*/) const { return 0; }

    virtual void showBydDialog(const Value& /*options*/ = {}) {}  ///< options: {guru, from}
    virtual Own<Node> getBydProgressNode(int /*stage*/) { return nullptr; }
    virtual Own<Node> getGuruBydProgressNode() { return nullptr; }
    virtual void setAtwThemeBetTipsFlag() {}
    virtual void onAdsCompleted(const Value& /*data*/) {}
};

}
