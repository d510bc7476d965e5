/*
 * Answers that the short game can be neither played nor shown. A download reports false through
 * its callback before the call returns, and the factory returns null, so callers must test the
 * node before they show or hide it.
 */
#pragma once
// The weekend tournament's short game.

#include "engine/base/Once.h"
#include "engine/scene/Node.h"
#include "src/Absent/Absent.h"

namespace ravo {

/// What the short game shows beside the reels.
class ShortGameThemeNode : public Node {
public:
    virtual void show(bool sidebarIsHidden) = 0;
    virtual void hide() = 0;
};

class WTShortGameController : public Absent<WTShortGameController> {
public:
    virtual bool canPlay() const { return false; }
    virtual bool isLevelUnlock() const { return false; }
    virtual bool canShowInTheme() const { return false; }
    virtual bool hasDownloaded() const { return false; }
    virtual void downloadResource(Once<bool> done) { done(false); }
    virtual Own<ShortGameThemeNode> createThemeNode(bool /*isPortrait*/) { return nullptr; }
};

}
