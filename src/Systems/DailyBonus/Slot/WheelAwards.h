#pragma once
// The daily slot's paytable and jackpot meters, and the multipliers that pop up and fly into them.

#include "src/Systems/DailyBonus/Slot/DailySlotRules.h"
#include "src/UI/CreatorNode.h"

#include <deque>

namespace ravo {

class WheelAwards {
public:
    explicit WheelAwards(CreatorNode& view) : _view(view) {}
    void build();
    void dress(bool isDeluxe);  ///< for that machine, without a highlight

    // Each shows the first values, then raises them pop by pop.
    void enterNormal(std::function<void()> popsOver);
    void enterDeluxe(std::function<void()> popOver);
    /// A deluxe spin for a video has a smaller multiplier than a bought one: the values follow what is offered.
    void followDeluxeOffer();

    void playPayTableAnimation(const dailySlotRules::SpinResult& result);

private:
    struct Pop {
        std::string node;
        double dailySlotRules::Factors::*factor = nullptr;  // which arrives with it; none: the deluxe multiplier
        bool normalPopLastOne = false;
    };
    void buildMultipliers();
    double extraFactors() const;
    void configMeters(std::optional<double> betMul);
    void updateWheelAwards(bool animate);
    void showRows(double total);
    void popNext();
    void popAndFlyMulNode(const Pop& pop);
    void fadeMachine(float from, float to);
    void brighten();
    Node& logo() const;

    CreatorNode& _view;
    dailySlotRules::Factors _factors;  // of the free spin
    dailySlotRules::Factors _arrived;  // what the shown values hold of the spin's factors
    std::optional<double> _deluxe;     // and the deluxe multiplier, once it has arrived too
    bool _isDeluxe = false, slot_node_is_gray = false;
    std::deque<Pop> _pops;
    std::function<void()> _popsOver;
};

}
