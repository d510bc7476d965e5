#pragma once
// Keeps what shows true to what the server has said. Whoever changes something marks the parts of the screen that show
// it; one step in the next frame, after the whole reply has been taken, builds them anew:
//
//   screenRefresh().mark(ScreenPart::Cards);
//
// Replies mark by themselves: one that brings a block in another form than before marks everything. So does the package
// of an activity when it has come, and any that could not be had before.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

namespace ravo {

enum class ScreenPart {
    Cards,         ///< the lobby's row
    Footer,        ///< the entries at the lobby's foot
    FooterBadges,  ///< only what stands on them: locks, progress, badges and timers
    Hall,          ///< the events hall, while it is open
    Sidebar,       ///< a slot's icons
};

class ScreenRefresh : public Single<ScreenRefresh> {
public:
    void load();  ///< hears the replies, and of packages
    /// What builds a part anew. It does nothing while the part does not show.
    void setBuilder(ScreenPart part, std::function<void()> build) { _builders[part] = std::move(build); }
    void mark(ScreenPart part);
    void markAll();

    // A spin's result is held until the reels have stopped, perhaps behind a popup in which the player collects
    // something. The replies that come meanwhile know more than it does.
    /// Returns the result with those records replaced that a later reply contradicts.
    Value withLaterNews(Value spinResult) const;
    /// That record as the last reply since the latest spin's has told it; none if none did.
    Value toldSinceSpin(std::string_view record) const;

private:
    void takeReply(std::string_view command, const Value& reply);
    void noteSinceSpin(std::string_view command, const Value& reply);
    void refreshInNextFrame();
    void refresh();

    std::map<ScreenPart, std::function<void()>> _builders;
    std::set<ScreenPart> _marked;
    std::map<std::string, Value, std::less<>> _blocks;  ///< as the player was last told
    std::map<std::string, Value, std::less<>> _sinceSpin;
};

inline ScreenRefresh& screenRefresh() { return ScreenRefresh::getInstance(); }

}
