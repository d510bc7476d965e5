#pragma once
// The spin multiplier at the foot of the free-bonus page, in its two variants. Each drives the page's "root".

#include "engine/scene/Node.h"
#include "src/Systems/DailyBonus/Multiplier/SpinMultiplier.h"

namespace ravo {

class ScrollView;

/// Builds the page's layout of the player's variant below `holder`, with its multiplier running. Returns its "root".
Node& buildFreeBonusPage(Node& holder);

/// What both variants do: follow the record, and explain the count-down in a bubble.
class MultiplierPanel : public Component {
public:
    void attached() override;

protected:
    virtual void loadControls() = 0;
    virtual void show(const SpinMultiplier& multiplier) = 0;

    void showValue(Node& ratio, double value);  ///< a value above 1 blinks when it is new
    void showProgress(Node& bar, const SpinMultiplier& multiplier) const;
    void countDown(Node& label) const;
    void showBubble() const;
    static void showRules();

private:
    double _shownValue = 1;
};

/// The older variant: a bar in one of three forms, and a drawer with the daily slot's factors.
class MultiplierBar : public MultiplierPanel {
private:
    void loadControls() override;
    void show(const SpinMultiplier& multiplier) override;
    Node& form(const std::string& name);  ///< built when it is first needed
    void toggleDrawer();

    bool _isUpright = false, _isDrawerOpen = false;
};

/// The newer variant: the whole table as a list of cells.
class MultiplierView : public MultiplierPanel {
private:
    void loadControls() override;
    void show(const SpinMultiplier& multiplier) override;
    void listCells(const SpinMultiplier& multiplier);
    Node& addCell(const std::string& layout, float width);
    void addStageCell(const SpinMultiplier::Row& first);
    void addValueCell(const SpinMultiplier& multiplier, size_t index);
    void scrollToCurrent(float seconds);

    ScrollView* _list = nullptr;
    float _listEnd = 0, _currentCell = 0;     // along the list
    std::pair<size_t, size_t> _listed{0, 0};  // the row in force and the number of rows that the cells show
};

}
