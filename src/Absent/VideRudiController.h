#pragma once
// Gold spins: a slot that is played with tokens, at a fixed bet.

#include "src/Absent/Absent.h"

namespace ravo {

class VideRudiController : public Absent<VideRudiController> {
public:
    virtual bool isAvailable() const { return false; }
    virtual bool isInVideRudiTheme() const { return false; }
    virtual bool isInVideRudiState() const { return false; }
    virtual bool isTokenAvailable() const { return false; }
    virtual int getTotalToken() const { return 0; }
    virtual double getSuperBet() const { return 0; }
};

}
