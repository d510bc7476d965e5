/*
 * Gives the rest of the game read access to the linked activities' server blocks, which sit
 * together in one State. The getters return references into that state, so what they show changes
 * with the next record or reset; copy a value that must last.
 */
#pragma once
// The activities that are linked to build-your-dream.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

class ActivityComponent_BYD : public ActivityComponent, public Single<ActivityComponent_BYD> {
public:
    void load() override;
    // Replacing the whole struct clears every block at once, so a field added to State is covered
    // without a change here.
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void onBatchSpin(const Value& data) override;

    const Value& getBydFinalMoneyBankData() const { return _state.finalMoneyBank; }
    const Value& getBydFinalSpinupData() const { return _state.finalSpinup; }
    double getBydFinalSetRatio() const { return _state.finalSetRatio.asNumber(); }  ///< a percentage
    const Value& getBydCarnivalData() const { return _state.carnival; }
    const Value& getBydCarnivalIIData() const { return _state.carnivalII; }
    // Expects the whole reply, not the block itself, and writes the same field as setData.
    void setBydCarnivalIIData(const Value& data) { keepBlock(data["byd_carnival_moneybank"], _state.carnivalII); }
    const Value& getUpgradeBydData() const { return _state.upgrade; }
    bool getSpinUpABTest() const;
    bool isBydSaleStore() const { return activities::canPlay("byd_sale"); }

    // The spin restaurant.
    const Value& getActivity22227Data() const { return _state.restaurant; }
    void updateActivity22227Data();  ///< counts a spin, until the server's next record
    void sendChangeBuildingIdx(int index);
    void sendCollectBydSpinMission();

private:
    void fillRestaurant(PlainPage& page);
    void onCollectChangeBuildingIdx(const Value& data);
    // The reply's record replaces the local one, which is how the popup learns that the prize is
    // collected.
    void onCollectBydSpinMission(const Value& data) { keepBlock(data["byd_spin_22227_info"], _state.restaurant); }

    struct State {
        Value finalMoneyBank, finalSpinup, finalSetRatio, carnival, carnivalII, upgrade, restaurant;
    } _state;
};

}
