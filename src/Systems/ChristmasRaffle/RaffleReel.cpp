/*
 * Moves a fixed set of cells by one number, the travel in cells. spin() raises it at a steady
 * speed, stopOnResult() eases it to a whole number, and moveTo() turns it into positions and asks
 * the draw's feed for a reward whenever a cell wraps round.
 */
#include "src/Systems/ChristmasRaffle/RaffleReel.h"

#include "engine/scene/Action.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Systems/ChristmasRaffle/c60036Controller.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr float kRaffleCellWidth = 176;
constexpr double kRaffleCellsASecond = 20;

}

RaffleReel::RaffleReel() {
    // The rows must be asked for in order: the last one leaves the feed where getNextSprite() goes
    // on.
    for (int row = 1; row <= kCells; ++row) {
        Node* node = libUI::createCreatorNode(*this, "activities/christmas_raffle/ui/raffle_item");
        _cells.push_back({node ? node : addChild(Node::create()), 0});
        updateCellSprite(_cells.back(), christmasRaffle().draw.firstCell(row));
    }
    moveTo(0, false);
}

void RaffleReel::spin() {
    setUpdate([this](double seconds) { moveTo(_travel + kRaffleCellsASecond * seconds, false); });
}

void RaffleReel::halt() {
    setUpdate({});
    moveTo(std::ceil(_travel), false);
}

void RaffleReel::stopOnResult(std::function<void()> onStopped) {
    setUpdate({});
    // Ten result cells must come in, and the tenth then needs 3 more steps from the right end to
    // the middle. With 40 cells fed, cell 50 is the drawn one and stands in the middle at 53.
    const double end = _fed + RaffleDraw::kCellsToResult + kMiddle;
    const double way = end - _travel;
    const auto brake = [=, this](Node&, float t) { moveTo(end - way * (1 - t) * (1 - t), true); };
    // The ease-out starts at twice its average speed, so this length makes it begin at exactly the
    // spin's 20 cells a second. A way of 12.5 cells takes 1.25 s.
    run(action::sequence(action::tween(static_cast<float>(2 * way / kRaffleCellsASecond), brake),
                         action::call(std::move(onStopped))));
}

void RaffleReel::moveTo(double travel, bool isGetResult) {
    _travel = travel;
    // A loop, as a slow frame can pass several cells: 0.2 s is 4 cells, and each must take its
    // turn in the feed.
    for (; _fed + 1 <= travel; ++_fed) {
        _cells.push_back(_cells.front());
        _cells.pop_front();
        updateCellSprite(_cells.back(), christmasRaffle().draw.getNextSprite(isGetResult));
    }
    auto column = static_cast<float>(_fed - travel - kMiddle);
    for (const Cell& cell : _cells) cell.node->setPosition({column++ * kRaffleCellWidth, 0});
}

void RaffleReel::updateCellSprite(Cell& cell, int place) {
    cell.place = place;
    Node* holder = cell.node->item("prize");
    if (!holder) return;
    const float width = updateCommonReward(holder, christmasRaffle().getAllReward()[place - 1],
                                           {.order = {"coin", "chip"}, .can_show_info = false});
    holder->setPosition({-width / 2, 8});
}

}
