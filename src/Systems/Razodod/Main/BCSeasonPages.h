#pragma once
// The two pages between seasons: how the last one ended, and what the player starts the new one with.

#include "src/Systems/Razodod/Main/BCLayoutNode.h"
#include "src/Systems/Razodod/RazododRecords.h"

namespace ravo {

/// A season's result as the player reads it: everything counts from 1.
struct BCSeasonResult {
    explicit BCSeasonResult(const BCSeasonFinishData& finish);

    enum class Page { Podium = 1, TopHundred, Placed, NotPlaced };
    Page page() const;
    double starterExp(int finalLevel) const;

    int last_season, level;
    int user_placing;  ///< 0: not placed
    Value prizeData;
    std::vector<double> expData;
};

class BC_Season_End_Pop : public BCLayoutNode {
public:
    BC_Season_End_Pop(const BCSeasonResult& result, bool isPortrait);
    void show();
    void hide();  ///< and removes it

private:
    void configLogo(const BCSeasonResult& result);
    void configTexts(const BCSeasonResult& result);
    void configReward(const Value& prize);
    void collect();

    float _rewardScale = 1;
};

class BC_Season_New_Pop : public BCLayoutNode {
public:
    BC_Season_New_Pop(const BCSeasonResult& result, bool isPortrait, std::function<void()> onButton);
    void show();
    void hide(std::function<void()> closed);  ///< with its motion; then it is removed

private:
    void configTitle(const BCSeasonResult& result);
    void configLevels(const BCSeasonResult& result);
    float showBadge(float start);
    float showPanel(float start);
    void playMyLevelBgAni();
    void highlightRow(int level);
    Node& row(int level) const;
    Vec2 badgeStart() const { return isPortrait ? Vec2{} : Vec2{0, -56}; }
    Vec2 badgeEnd() const { return isPortrait ? Vec2{0, 224} : Vec2{-438, -56}; }
    std::string spinePath(const std::string& name) const;

    int _level;
};

}
