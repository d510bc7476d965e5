#pragma once
// The list behind the footer's INBOX. A feature names, when it loads, what it has there:
//
//   inbox().addSource({.lines = [this] { return linesOfMyGifts(); }});

#include "src/Event/EventGroup.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

namespace ravo::EVENTNAMES {
EVENTS(INBOX, UPDATE_GIFTS)
}

namespace ravo {

struct InboxSource {
    std::function<std::vector<PlainLine>()> lines;  ///< only reads; each line counts in the footer's badge
    std::function<void()> opened;
    /// A notice above the inbox's buttons, fitted to the width and 70 high; nullptr while there is none.
    std::function<Own<Node>(float width)> notice;
};

class Inbox : public Single<Inbox> {
public:
    void load();
    void addSource(InboxSource source) { _sources.push_back(std::move(source)); }
    void show();
    void refresh();  ///< the footer's badge, after a source's lines have changed

private:
    std::vector<PlainLine> lines() const;
    void fillPage(PlainPage& page) const;
    void onOpen() const;
    Own<Node> makeNotice() const;

    std::vector<InboxSource> _sources;
};

inline Inbox& inbox() { return Inbox::getInstance(); }

PlainButton inboxButton(PlainCall go);  ///< GO, for a line

}
