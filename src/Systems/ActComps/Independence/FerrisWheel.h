#pragma once
// The ferris wheel: spins that are bought or free, each with a prize that waits until it is collected.

#include "engine/base/Value.h"

namespace ravo {

struct PlainPage;

class FerrisWheel {
public:
    void load();
    void reset() { _state = {}; }

    /// The flags tell the open dialog whether to redraw, and whether the record is a spin's result.
    void setZorlexFerrisData(const Value& record, const Value& refresh_ui, const Value& spin = {});
    void setZorlexFerrisStoreData(const Value& item) { _state.storeItem = item; }
    void setZorlexFerrisUnhandleData();  ///< the lobby is to show the result that waits

    const Value& getZorlexFerrisData() const { return _state.record; }
    const Value& getZorlexFerrisPrize() const { return _state.prizes; }  ///< the eighth is the big prize
    const Value& getZorlexFerrisStoreData() const { return _state.storeItem; }
    bool isResultWaiting() const { return _state.record["win_index"].asInt(-1) != -1; }

    void sendZorlexFerrisSpin();
    void sendGetZorlexFerrisFreeSpin();
    void sendCollectZorlexFerrisPrize(Value ty);  ///< `ty` comes back with COLLECT_DATA

private:
    void onZorlexFerrisSpin(const Value& data);
    void onGetZorlexFerrisFreeSpin(const Value& data);
    void onCollectZorlexFerrisPrize(const Value& data);
    void fill(PlainPage& page);

    struct State {
        Value record, prizes, storeItem, collectKind;
    } _state;
};

}
