/*
 * Lays prizes out in centred rows of four, a bomb on each, and blows the losing ones up until the
 * winner is left. `arrange` builds the cells and keeps them in the order of the choices; `reveal`
 * picks the winner from that list by its index, so it needs an arranged board. The whole show is
 * one sequence on the board, and its length is returned to the caller.
 */
#include "src/Systems/ActComps/BlastDeluxe/BlastBoard.h"

#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Music.h"
#include "src/Common/Nodes.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr float kBlastStep = 144, kBlastCell = 136;
constexpr size_t kBlastColumns = 4;
constexpr const char* kBombName = "bomb";

}

BlastBoard::BlastBoard() : PrizeBoard({580, 2 * kBlastStep}) {}

void BlastBoard::arrange(const std::vector<PlainChoice>& choices) {
    // Rounds up: 6 choices give (6 + 3) / 4 = 2 rows.
    const size_t rows = (choices.size() + kBlastColumns - 1) / kBlastColumns;
    setSize({size().width, static_cast<float>(rows) * kBlastStep});
    _cells.clear();
    for (const PlainChoice& choice : choices) {
        const size_t row = _cells.size() / kBlastColumns, column = _cells.size() % kBlastColumns;
        // A short last row is centred by its own count: with 6 choices the second row holds 2, at
        // x -72 and 72.
        const size_t inRow = std::min(kBlastColumns, choices.size() - row * kBlastColumns);
        auto cell = Scale9Sprite::create("poster/nopack/plate.png");
        cell->setSize({kBlastCell, kBlastCell});
        cell->setPosition({(static_cast<float>(column) - static_cast<float>(inRow - 1) / 2) * kBlastStep,
                           (static_cast<float>(rows - 1) / 2 - static_cast<float>(row)) * kBlastStep});
        const std::string words = choice.text.text();
        const Vec2 middle = cell->size().center();
        cell->addChild(makePrize(choice.prize, words.empty() ? 116 : 100))
            ->setPosition(middle + Vec2{0, words.empty() ? 0.f : 14.f});
        if (!words.empty()) {
            Label* label = cell->addChild(Label::bitmap("commonfonts/prize_fnt01.fnt", words));
            label->setFontSize(26);
            label->setPosition(middle - Vec2{0, 50});
            shrinkLabel(label, kBlastCell - 12, 1);
        }
        Node* bomb = cell->addChild(picture("bomb"));
        bomb->setName(kBombName);
        bomb->setScale(0.4f);
        bomb->setPosition(middle + Vec2{48, 48});
        _cells.emplace_back(addChild(std::move(cell)));
    }
}

void BlastBoard::burst(Node& cell) {
    using namespace action;
    constexpr float kBursts = 0.3f;
    Node* flash = addChild(picture("burst"), 1);
    flash->setPosition(cell.position());
    flash->setScale(0.2f);
    flash->run(sequence(spawn(scaleTo(kBursts, 1.1f).eased(ease::cubicOut()),
                              sequence(action::wait(kBursts / 2), fadeOut(kBursts / 2))),
                        removeSelf()));
    // The cell vanishes under the growing flash. It is hidden, not removed, so its handle in
    // `_cells` stays usable.
    cell.run(sequence(action::wait(kBursts / 4), hide()));
    playMusic("blast", "poster/sounds/");
}

float BlastBoard::reveal(const std::vector<size_t>& won) {
    using namespace action;
    constexpr float kFuse = 0.5f, kFirst = 0.42f, kEachSooner = 0.04f, kLeast = 0.12f, kWinner = 0.5f;
    std::vector<NodeHandle> losers = _cells;
    // `won` must not be empty, and its first index must be that of a cell. The losers are a copy,
    // so shuffling them leaves `_cells` in order.
    losers.erase(losers.begin() + static_cast<std::ptrdiff_t>(won.front()));
    shuffle(losers);

    for (const NodeHandle& cell : _cells)
        cell->item(kBombName)->run(forever(sequence(scaleTo(0.1f, 0.5f), scaleTo(0.1f, 0.4f))));
    std::vector<Action> motion;
    motion.push_back(action::wait(kFuse));
    float seconds = kFuse, pause = kFirst;
    for (const NodeHandle& cell : losers) {
        motion.push_back(call([this, cell] { burst(*cell); }));
        motion.push_back(action::wait(pause));
        seconds += pause;
        // The bursts speed up: pauses of 0.42, 0.38, 0.34 and so on, down to 0.12 from the ninth.
        pause = std::max(pause - kEachSooner, kLeast);
    }
    const auto celebrate = [cell = _cells[won.front()]] {
        cell->item(kBombName)->setVisible(false);
        // Cells are placed around the origin, so moving to `{}` brings the winner to the middle.
        cell->run(spawn(moveTo(kWinner, {}).eased(ease::cubicOut()), scaleTo(kWinner, 1.7f).eased(ease::backOut())));
    };
    motion.push_back(call(celebrate));
    run(sequence(std::move(motion)));
    // Matches the sequence above: three losers take 0.5 + 0.42 + 0.38 + 0.34 + 0.5 = 2.14 seconds.
    return seconds + kWinner;
}

}
