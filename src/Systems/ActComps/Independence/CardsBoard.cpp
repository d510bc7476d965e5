/*
 * Lays the prizes out as a centred row of cards and plays the draw on them. arrange() builds the
 * cards and keeps their handles in the order of the choices, so an index in `won` is also an index
 * in `_cards`. reveal() then puts together one sequence of actions for each card, step by step,
 * and starts them together; the cards stay in time because their steps have equal lengths up to
 * the moment the winner turns up.
 */
#include "src/Systems/ActComps/Independence/CardsBoard.h"

#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Music.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr float kCardStep = 143, kTableWidth = 580;
constexpr int kTableSuits = 4;
constexpr float kTurns = 0.3f, kMoves = 0.22f;  // seconds
constexpr int kShuffles = 5;
constexpr const char *kFace = "face", *kBack = "back";

// The card is squeezed to no width, its pictures are swapped while it is edge-on, and it widens
// again. The card is captured by reference, so it must outlive the action.
Action turnCard(Node& card, bool isFaceUp) {
    const auto flip = [&card, isFaceUp] {
        card.item(kFace)->setVisible(isFaceUp);
        card.item(kBack)->setVisible(!isFaceUp);
        playMusic("click");
    };
    return action::sequence(action::scaleTo(kTurns / 2, {0, 1}), action::call(flip),
                            action::scaleTo(kTurns / 2, {1, 1}));
}

}

CardsBoard::CardsBoard(std::function<int64_t()> suit) : PrizeBoard({kTableWidth, 196}), _suit(std::move(suit)) {}

void CardsBoard::arrange(const std::vector<PlainChoice>& choices) {
    constexpr float kPrizeSide = 112;
    Node* table = addChild(Node::create());
    const auto count = static_cast<float>(choices.size());
    // The table shrinks only when the row is too wide: four cards take 572 and keep their size,
    // five take 715 and are scaled to about 0.81.
    table->setScale(std::min(1.f, kTableWidth / (count * kCardStep)));
    _cards.clear();
    for (const PlainChoice& choice : choices) {
        Node* card = table->addChild(Node::create());
        // The size of `_cards` is this card's index, as the handle is added at the end of the
        // pass. Three cards land at -143, 0 and 143.
        card->setPosition({(static_cast<float>(_cards.size()) - (count - 1) / 2) * kCardStep, 0});
        Node* face = card->addChild(picture("card_front"));
        face->setName(kFace);
        face->addChild(makePrize(choice.prize, kPrizeSide))->setPosition(face->size().center());
        Node* back = card->addChild(picture("card_back"));
        back->setName(kBack);
        back->setVisible(false);
        _cards.emplace_back(card);
    }
}

void CardsBoard::addSuit(Node& card) const {
    constexpr float kSuitScale = 0.3f, kFromEdge = 24;
    // Clamped so that the number names one of the listed pictures: 0 becomes 1 and 9 becomes 4.
    const int64_t suit = std::clamp<int64_t>(_suit(), 1, kTableSuits);
    Node& face = *card.item(kFace);
    const Vec2 middle = face.size().center(), corner = middle - Vec2{kFromEdge, kFromEdge};
    // Two marks in opposite corners, the second one upside down, as on a playing card.
    for (const float way : {-1.f, 1.f}) {
        Node* mark = face.addChild(picture("suit" + std::to_string(suit)));
        mark->setScale(kSuitScale);
        mark->setRotation(way > 0 ? 180 : 0);
        mark->setPosition(middle + Vec2{corner.x * way, -corner.y * way});
    }
}

/// Down, around, and one up; the others then show what they were.
float CardsBoard::reveal(const std::vector<size_t>& won) {
    using namespace action;
    std::vector<Vec2> places;
    // Taken before anything moves. The rounds only permute these places, so no two cards end on
    // the same one.
    for (const NodeHandle& card : _cards) places.push_back(card->position());
    std::vector<std::vector<Action>> motions(_cards.size());
    for (size_t i = 0; i < _cards.size(); ++i) motions[i].push_back(turnCard(*_cards[i], false));
    for (int round = 0; round < kShuffles; ++round) {
        shuffle(places);
        for (size_t i = 0; i < _cards.size(); ++i)
            motions[i].push_back(moveTo(kMoves, places[i]).eased(ease::sineOut()));
    }
    constexpr float kSuspense = 0.4f, kOthersWait = 0.5f, kSwells = 0.2f;
    for (size_t i = 0; i < _cards.size(); ++i) {
        Node& card = *_cards[i];
        motions[i].push_back(action::wait(kSuspense));
        // Only the first winner is used, and `won` must not be empty.
        if (i == won.front()) {
            addSuit(card);
            card.setZOrder(1);
            motions[i].push_back(turnCard(card, true));
            motions[i].push_back(scaleTo(kSwells, 1.12f));
        } else {
            // The winner needs 0.5 s to turn and swell; the others wait 0.8 s, so they start to
            // turn 0.3 s after it is done.
            motions[i].push_back(action::wait(kTurns + kOthersWait));
            motions[i].push_back(call([&card] { card.setColor({150, 150, 175, 255}); }));
            motions[i].push_back(turnCard(card, true));
        }
        card.run(sequence(std::move(motions[i])));
    }
    // 0.3 + 5 * 0.22 + 0.4 + 0.3 + 0.2 = 2.3 s, the moment the winner has swelled. The others turn
    // up between 2.6 and 2.9 s, which is not counted.
    return kTurns + kShuffles * kMoves + kSuspense + kTurns + kSwells;
}

}
