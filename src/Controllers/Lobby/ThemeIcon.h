#pragma once
// A slot's picture outside the lobby's list: in missions, badges and the sidebar.

#include "engine/scene/Node.h"

namespace ravo::libUI {

struct ThemeIcon {
    Node* node = nullptr;
    int themeId = 0;
    bool withName = false;  ///< the slot's name across its foot
    Size box;               ///< it shrinks to fit; left out: as large as a lobby card
};
/// Draws it on the node's origin as the child "theme_icon", in place of an earlier one. Returns false, and leaves none,
/// for a slot that this install does not know.
bool updateThemeIconByType(const ThemeIcon& icon);

inline bool getThemeIcon_coming(Node* node, int themeId) { return updateThemeIconByType({node, themeId}); }
inline bool getThemeIcon_person(Node* node, int themeId) { return updateThemeIconByType({node, themeId}); }
inline bool getThemeIcon_person_name(Node* node, int themeId) { return updateThemeIconByType({node, themeId, true}); }

}
