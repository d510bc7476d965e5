#pragma once
// The entries at the foot of the lobby. A feature adds its entry when it loads:
//
//   LobbyFooterControl::getInstance().addEntry({.id = 3, .key = "missions", .open = [] { ... }, .level = 6});

#include "engine/App.h"
#include "engine/base/Value.h"
#include "engine/scene/Node.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

struct FooterEntry {
    int id = 0;                  ///< the server's: it says which entries show, and in which order
    std::string key;             ///< names the entry's node; its text is "LOBBY.footer_<key>"
    std::string icon;            ///< left out: the footer's own picture of that key
    std::function<void()> open;  ///< what a tap does
    std::function<int()> count;  ///< of what waits there: the number in its red badge
    int level = 1;               ///< from which it is open

    std::function<double()> timeLeft;  ///< seconds; a timer shows while they are above 0
    std::function<Own<Node>()> face;   ///< a node of the feature's own in place of the icon, about 100 x 100
    std::function<bool()> shows;       ///< decides in place of the server's list; refreshFooter() when that changes
    std::function<std::optional<int>()> downloadPercent;  ///< while its packages are being fetched
    std::string markedBy;          ///< a part of the activities' place "footer", whose sales put a ribbon on it
    std::function<bool()> redDot;  ///< while true, a pulsing dot shows in place of the count
    bool inASet = false;           ///< it stands in the bubble of the collections' button, not in the row
};

class ASetFooterNode;

class LobbyFooterControl : public Single<LobbyFooterControl> {
public:
    static constexpr int kASetId = 120;  ///< the collections' button

    void addEntry(FooterEntry entry);  ///< an id that is taken is reported, and keeps its first entry
    /// Which ones show: the activity centre's answer, else `kDefault`.
    void setList(std::function<std::vector<int>()> list) { _list = std::move(list); }
    std::vector<const FooterEntry*> shown() const;  ///< the row; the collections' button while its bubble has an entry
    std::vector<const FooterEntry*> shownInASet() const;
    int getLobbyIndex(int id) const;  ///< its place in the row, or its bubble's, from 1; -1 when it does not show
    void open(int id) const;          ///< as a tap does: a locked entry says so

    void refreshFooter();           ///< builds the entries anew
    void refreshFooterIconState();  ///< only their locks, progress, badges and timers
    bool isFooterIconExist(std::string_view key) const;
    Node* getEntryNode(std::string_view key) const;  ///< for a bubble or a flight; nullptr when it does not show
    ASetFooterNode* getASetNode() const;             ///< nullptr when it does not show
    bool isEnteredLobby() const;                     ///< in this run

private:
    std::vector<const FooterEntry*> listed() const;

    std::vector<FooterEntry> _entries;
    std::function<std::vector<int>()> _list;
};

}
