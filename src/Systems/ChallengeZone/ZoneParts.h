#pragma once
// What the screens of the challenge zone share.

#include "src/UI/CreatorNode.h"

namespace ravo {

class ScrollView;
class Sprite;

/// A popup of the zone. They differ in how long they wait, and in their scale on an upright screen.
class ZonePopup : public CreatorNode {
public:
    struct Manner {
        double delay = 0.2;
        float portraitScale = 0;  ///< left out: as any dialog
    };
    ZonePopup(std::string_view layout, Manner manner);
    void place() override;

private:
    float _portraitScale;
};

/// An upright slider beside a list; each follows the other. 0 is the list's top.
void addListSlider(Node& holder, ScrollView& list, float length);

Node* addZoneSpinner(Node& parent);
void showZoneTimeLeft(Node& label, std::string dayKey, std::string daysKey);
void recordZoneAction(std::string_view msg);
void startZoneDownload(const std::string& bTag);  ///< its card and its offer show 0% at once

/// A picture of a game, "icon_sp" for one, in the player's language where there is such. A missing one changes nothing.
void setZoneArt(Sprite& sprite, std::string_view bTag, std::string_view key);
/// The season's picture of the store's points, as large as the one it replaces.
void setStoreTokenArt(Sprite& sprite, const std::string& path);
/// Of the children "1", "2" ... only that one shows.
void showOnlyNumber(const Node& parent, int number);

}
