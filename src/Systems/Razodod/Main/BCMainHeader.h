#pragma once
// The top of the main dialog: the title with the season's clock, and the header with level bar, booster, tabs,
// collect-all and the entrance of a related activity.

#include "src/Systems/Razodod/Main/BCLevelBar.h"

namespace ravo {

/// The activity that a tap on the season's clock tells of, in a season's first and last three days; else empty.
std::string_view seasonTipActivity(double secondsLeft);

class BCMainHeader {
public:
    struct Calls {
        std::function<void(MAIN_TAB_TYPE)> tabTapped;
        std::function<void()> boosterEnded;
    };
    BCMainHeader(Node& root, bool isPortrait, Calls calls);

    void adapt(float extra);
    void updateTitleShow(bool visible) { _title.setVisible(visible); }
    void updateBgShow(bool show, bool fadesIn = false);
    void updateSeasonClock();
    void updateBgNode();  ///< level, bar, booster and entrance
    void updateCount();
    void updateCollectAll();
    void updateOtherNode();

    void updateTabState(MAIN_TAB_TYPE tab);
    std::optional<MAIN_TAB_TYPE> tab() const { return _tab; }  ///< none before the first switch

    BCLevelBar& levelBar() { return _levelBar; }
    const BCLevelBar& levelBar() const { return _levelBar; }
    std::optional<Vec2> getOtherNodePos() const;  ///< while an entrance shows

private:
    void configTitleNode();
    void configBgNode();
    void updateBooster();
    bool hasEntrance() const { return !_other.children().empty(); }

    Node &_title, &_header, &_other;
    const bool _isPortrait;
    Calls _calls;
    BCLevelBar _levelBar;
    std::optional<MAIN_TAB_TYPE> _tab;
};

}
