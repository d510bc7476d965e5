#pragma once
// A stage full of drums. The player breaks one after the other and keeps what he finds, until a clown jumps out. What
// he finds is the server's, in the order of his picks; where he looks for it is his. It is stored with every pick: who
// comes back finds the same drums open.

#include "src/Hosts/Theme/BonusNewControl.h"

#include <string>
#include <vector>

namespace ravo {

class SlotMachine;

class LuckyDrumsPickBonus : public ThemeBonusGame {
public:
    explicit LuckyDrumsPickBonus(BonusNewControl& host);
    void enterBonusGame(bool tryResume) override;

private:
    void raiseStage();
    void place();
    void begin();
    void strike(int drum);
    void open(int drum, double coins);
    void showOpen(int drum, double coins);
    void bringToSum(const Node& from, double coins);
    void save() const;
    void awaitPick();
    void help();
    void showResult();
    void leave();

    SlotMachine& slot() const;
    Node* drum(int number) const { return item("root.drum" + std::to_string(number)); }
    double find(size_t pick) const { return pick < _finds.size() ? _finds[pick] : 0; }
    std::vector<int> closed() const;

    std::vector<double> _finds;  // 0: the clown
    double _win = 0;             // all of them
    std::vector<int> _opened;    // drums, in their order
    bool _picks = false;         // the player's turn
    bool _opensByItself = false;
};

}
