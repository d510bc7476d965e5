#pragma once

#include "src/UI/CreatorUI/NodeAt.h"

#include <optional>

namespace ravo {

/// One game in the zone. A tap enters it when it is the player's, and else offers it.
class ActivityB_Zone_Item_Node : public Component {
public:
    ActivityB_Zone_Item_Node(std::string bTag, bool available) : _tag(std::move(bTag)), _available(available) {}
    void attached() override;
    void setCoverShown(bool shown);  ///< the guide shows all cards bright

private:
    Node& part(std::string_view path) const { return nodeAt(node(), path); }
    void listen();
    void addMowWheel() const;
    void showChosen(std::string_view chosenTag);
    void showRedMarker();
    void showPercent(std::optional<int> percent);
    void onDownloaded();
    void onTouchChoose();
    void offer();

    std::string _tag;
    bool _available;
    bool _downloaded = false;
    std::optional<int> _percent;  // none: no download runs
};

}
