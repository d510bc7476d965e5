#pragma once
// The stamp album.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "engine/scene/Node.h"
#include "src/Absent/Absent.h"

#include <optional>

namespace ravo {

class AmazingStampController : public Absent<AmazingStampController> {
public:
    virtual bool canPlay() const { return false; }
    virtual bool hadDownloaded() const { return false; }
    virtual std::optional<int> getCurrentSeason() const { return {}; }
    virtual double getComingTime() const { return 0; }  ///< seconds until the next season
    virtual int getComingDays() const { return 0; }
    virtual bool isEnterPlayAgain(int /*season*/) const { return false; }
    virtual int getStampLobbyCount() const { return 0; }
    virtual void setLobbyShowTime(int /*times*/) {}

    virtual bool getNoviceEndStatus() const { return false; }  ///< true while the beginner's phase runs
    virtual double getNoviceEndTime() const { return 0; }
    virtual std::optional<double> getNoviceLobbyCLeftTime() const { return {}; }  ///< nothing: no lobby card

    /// Options: {overlap, delay, from}.
    virtual void showStampsDialog(const Value& /*options*/ = {}, Once<> closed = {}) { closed(); }
    // The side games whose card packs a season has.
    virtual bool canShowGenie(int /*season*/) const { return false; }
    virtual bool isUnlockMansionSeason(int /*season*/) const { return false; }
    virtual bool isUnlockClubSeason(int /*season*/) const { return false; }

    virtual int getInfinityMachineCount() const { return 0; }
    virtual Value getSectionSeasonBySeasonIndex(int /*season*/) const { return {}; }
    virtual void showInfinityMachineDialog(const Value& /*options*/) {}
    virtual Own<Node> getBaseStampNode(int /*season*/, int /*set*/, int /*index*/, const Value& /*look*/ = {}) {
        return nullptr;
    }

    virtual void preload() {}
    virtual void initEasyStampList() {}
    virtual void sendGetSectionStampInfo(const Value& /*request*/) {}  ///< {section}
    virtual void onAdsCompleted(const Value& /*data*/) {}
    virtual void tryCallback() {}  ///< a video has failed
};

}
