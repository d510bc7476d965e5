#pragma once
// The slot games: a table that the server reads too (res/config/themes.json).

#include "engine/App.h"

#include <map>
#include <string>

namespace ravo {

struct ThemeRow {
    std::string name;
    int resourceId = 0;  ///< of its packages; several rooms of a game share one
    int useThemeID = 0;  ///< the id that a reconnect names in its place; 0: its own
    int level = 1;       ///< from which it can be played, unless the server says otherwise
    double basebet = 0;
    bool highLimit = false;
    bool newApp = false;   ///< one of the newer slots: the server says from which build on they can be played
    float questScale = 0;  ///< by how much an upright board shrinks to fit; 0: not at all
    std::string card;      ///< names its picture in the lobby
    std::string picture() const { return "#lobby/textures/cards/" + card + ".png"; }  ///< for Sprite::create
};

class Themes : public Single<Themes> {
public:
    Themes();
    std::map<int, ThemeRow> THEME_LIST;  ///< by theme id
};

/// An empty row for a slot that this install does not know.
const ThemeRow& themeRow(int themeId);

}
