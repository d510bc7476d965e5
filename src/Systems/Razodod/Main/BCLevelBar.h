#pragma once
// The challenge level on its flame, the bar beside it, and how flames run into both.

#include "engine/scene/Node.h"
#include "src/Systems/Razodod/RazododState.h"

namespace ravo {

class Label;
class Scale9ProgressBar;

/// What the number shows, tick by tick, before it ends on start + change.
std::vector<double> expRollValues(double start, double change);

struct BCBarFill {
    float seconds = 0, from = 0, to = 0;  ///< percent
    int levelReached = 0;                 ///< 0: it ends within its level
};
std::vector<BCBarFill> levelBarFills(RazododState::LevelPercent start, RazododState::LevelPercent end);

class BCLevelBar {
public:
    BCLevelBar(Node& header, bool isPortrait);

    void adapt(float extraWidth);
    void update();  ///< from the controller; ends a running roll
    double getCurrentExpValue() const { return _expValue; }
    Vec2 getExpPos() const;
    void playExpSpine();
    void playCollectExpSpine(double start, double change);

private:
    void updateLevelNode(int level);
    void showExp(double exp, int level, double limit);
    void settleExp(double exp);
    void rollExp(double start, double change);
    void fillBar(const std::vector<BCBarFill>& fills);
    void playLevelBurst();
    void addLevelProgressUpSpine();
    void removeLevelProgressUpSpine();

    Node &_fire, &_progress, &_barTop;
    Label& _expLabel;
    Scale9ProgressBar& _bar;
    const bool _isPortrait;
    double _expValue = 0, _levelLimit = 0;
};

}
