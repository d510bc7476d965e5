#pragma once
// What the toolkit asks of the player. The model's User answers; until it is made, nobody has logged in.

#include "src/Common/HeaderWidget.h"
#include "src/Common/Hook.h"

#include <cstdint>

namespace ravo {

class PlayerHook : public Hook<PlayerHook> {
public:
    virtual int64_t getUserId() const { return 0; }  ///< 0 before the first login
    virtual int getLevel() const { return 0; }
    virtual double getRegisterTime() const { return 0; }  ///< seconds; 0 while unknown

    virtual double getCoins() const { return 0; }
    virtual double getChips() const { return 0; }
    /// False, and nothing changed, when the balance is too small. With `ignoreHeader` 1 the header is left alone: for
    /// callers who fly the coins there themselves.
    virtual bool addCoins(double /*delta*/ = 0, int /*ignoreHeader*/ = 0) { return false; }
    virtual void addChips(double /*delta*/, bool /*needUpdate*/ = false) {}

    Handle<HeaderWidget> header;  ///< of the lobby or slot that shows now; may be none or gone
    double serverTime2 = 0;       ///< milliseconds, of the last login or keep-alive reply; 0 before the first
    double preLocalTime = 0;      ///< the device's clock at that moment, in milliseconds
    bool isKickOff = false;       ///< the account was opened on another device: this one does not log in again
};

inline PlayerHook& playerHook() { return PlayerHook::current(); }

}
