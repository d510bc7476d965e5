#pragma once
// The notices of a slot, one at a time, by the priority of their source. They share their turn with the notices of
// HeaderFooterControl.

#include "engine/App.h"
#include "engine/scene/Node.h"

#include <deque>

namespace ravo {

struct ThemeATipRecord {
    std::string from;  ///< "stamp_pack", "stamp_card", "atw", "byd", "jp_notif", "gm_time_notif"; any other goes first
    Value show;        ///< a record without it is dropped
    std::function<Own<Node>(const Value& show)> cls;  ///< left out: the source's own notice, or the plain one
};

class ThemeNoticeQueue : public Tracked {
public:
    void pushThemeATipData(ThemeATipRecord record);
    void checkThemeATip();  ///< shows the head when the turn is free and notices may show
    void resetThemeATipData();
    /// Switching them on shows nothing by itself. Pair every switch-off with a switch-on.
    void setEnableNotification(bool enable) { _banned = !enable; }
    bool isThemeATipPop() const { return _turn != 0; }
    static int getThemeATipOrder(std::string_view from);

private:
    void showThemeATip();
    void watchTurn();

    std::deque<ThemeATipRecord> _waiting;
    NodeHandle _shown;
    Scheduler::Id _turn = 0;  // looks each frame whether the notice has gone
    bool _banned = false;
};

}
