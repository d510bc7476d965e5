#pragma once
// The live lottery's wheel. A spin's prize waits on the server until it is collected, also over a restart.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

namespace ravo {

struct PlainPage;

class LuckyDraw {
public:
    void load();
    /// Takes the reply's `lucky_draw`. At login a prize that waits is queued for the lobby.
    void setLuckyDrawData(const Value& data, bool is_login = false);

    int64_t getShowWheelTime() const;
    bool isShowWheel() const { return getShowWheelTime() > 0; }
    bool isShowStorLotterySpin() const;  ///< purchases give spins
    const Value& getWhellReward() const { return _record["reward"]; }
    int64_t getWhellSpinNum() const { return _record["spin_num"].asInt(); }
    bool isWhellSpinFirst() const { return _record["first_spin"] == 0; }  ///< the free spin is still there
    int64_t getWhellDisconnect() const;  ///< the wedge, from 1, whose prize waits; 0: none

    void luckyDrawSpin();
    void collectLuckyDraw(Once<> answered = {});

private:
    void onLuckyDrawSpin(const Value& data);
    void onCollectLuckyDraw(const Value& data);
    void fillPage(PlainPage& page);

    Value _record;
};

}
