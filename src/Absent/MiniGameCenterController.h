/*
 * Has no downloaded game and ends a download at once with done(false), so no caller is left
 * waiting.
 */
#pragma once
// The mini-game centre.

#include "engine/base/Once.h"
#include "src/Absent/Absent.h"

namespace ravo {

class MiniGameCenterController : public Absent<MiniGameCenterController> {
public:
    virtual bool hasDownloadedGame() const { return false; }
    virtual void downloadResource(Once<bool> done) { done(false); }
};

}
