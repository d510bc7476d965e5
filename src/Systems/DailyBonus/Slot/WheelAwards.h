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
        double extra = 1;  // multiplies the extra factor
        double bonus = 1;  // the bonus factor from then on
        bool normalPopLastOne = false;
    };
    void buildMultipliers();
    double extraFactors() const;
    void configMeters(std::optional<double> betMul);
    void updateWheelAwards(double bonus, bool animate);
    void showRows(double total);
    void popNext();
    void popAndFlyMulNode(const Pop& pop);
    void fadeMachine(float from, float to);
    void brighten();
    Node& logo() const;

    CreatorNode& _view;
    dailySlotRules::Factors _factors;
    bool _isDeluxe = false, slot_node_is_gray = false;
    double totalMul = 1;            // the product of the extra factors that have arrived
    std::optional<double> _deluxe;  // the deluxe multiplier among them
    std::deque<Pop> _pops;
    std::function<void()> _popsOver;
};

}
