/*
 * Holds the latest stamp data and lends it out through plain getters. Data arrives on two paths,
 * replies through setData() and the daily configuration through onSchedule(), and both end in the
 * same state, which reset() replaces as a whole.
 */
#pragma once
// The activities that are linked to the stamp album.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Stamp : public ActivityComponent, public Single<ActivityComponent_Stamp> {
public:
    // Assigning a fresh state also brings back the default lists, so a field added to State is
    // reset without further code.
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void onSchedule(const Value& daily_config) override { setActivityDataStamp(daily_config); }
    void setActivityDataStamp(const Value& daily_config);

    const Value& getActivity30010Data() const { return _state.activity30010; }
    const Value& getActivity30012Data() const { return _state.activity30012; }
    const Value& getBetterStampsData() const { return _state.betterStamps; }
    const Value& getStampCarnivalData() const { return _state.carnival; }
    const Value& getStampCarnivalIIData() const { return _state.carnivalII; }
    const Value& getSpinupStampData() const { return _state.spinupStamps; }
    const Value& getAlbumFinalMoneyBankData() const { return _state.finalMoneyBank; }
    const Value& getAlbumFinalSpinupData() const { return _state.finalSpinup; }
    std::optional<double> getActivityAlbumFinalSetPercent() const;

    // This getter returns by value, while the other record getters return references into the
    // state, whose contents change with a reset or new data.
    Value getZorlexFeatureGames() const { return _state.featureGames; }  ///< theme ids
    bool isZorlexFeatureGame(int themeid) const;

    // Test groups.
    bool getStampLevelRushABTest() const;
    bool shouldLuckyCharmDisplayMulti() const;
    bool getSpinUpHalloweenABTest() const;
    bool getSpinUpStampChallengeABTest() const;

private:
    struct State {
        Value activity30010, activity30012, betterStamps, carnival, carnivalII, finalSetRatio, finalMoneyBank,
            finalSpinup;
        // These two start as empty lists, so they can be walked before data has come.
        Value spinupStamps = Value::list(), featureGames = Value::list();
    } _state;
};

}
