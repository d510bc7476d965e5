#pragma once
// The ways in: the entry in the footer's bubble and the icon in a slot's sidebar, with their red badge.

#include "src/Controllers/Lobby/LobbyFooterControl.h"

namespace ravo {

class AtwEntries : public Single<AtwEntries> {
public:
    void load();
    FooterEntry lobbyEntry();
    static constexpr std::string_view getActivityBTag() { return "atw"; }

    /// What waits for the player. With `calculate_red`, in the red-dot mode: 1 while there are new bags, else 0.
    int getLobbyCount(bool calculate_red = false);
    void setClickedNewRed();
    /// The player saw the entry locked and has not tapped it since it opened: a dot shows in place of the number.
    bool isRedFirstUnlock() const;
    void setRedDotMode(bool on) { _redDotMode = on; }  ///< a test group sees a dot in place of the number

private:
    Own<Node> makeLobbyFace();
    bool showsRedDot();
    void onTouchEnter();
    void addNodeToThemeFooterList();
    void downloadAhead();

    bool _redDotMode = false;
};

inline AtwEntries& atwEntries() { return AtwEntries::getInstance(); }

}
