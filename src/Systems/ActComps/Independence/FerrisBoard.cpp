/*
 * Builds a big wheel with one cabin for each prize and turns it to the winner. arrange() makes the
 * cabins in the order of the choices and hands them to the LuckyWheel, keeping only handles, so a
 * winning index fits both the wheel and `_cabins`. reveal() starts the spin and leaves the closing
 * effect to a callback.
 */
#include "src/Systems/ActComps/Independence/FerrisBoard.h"

#include "engine/App.h"
#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Music.h"
#include "src/UI/LuckyWheel.h"

namespace ravo {

namespace {

const std::string kFerrisArt = "poster/textures/ferris";
constexpr float kFerrisScale = 0.6f;
constexpr Vec2 kAxle{0, 24};
constexpr int kCabinColors = 6;

Own<Sprite> ferrisPicture(const std::string& name) {
    return std::make_unique<Sprite>(app().frames().find(kFerrisArt + "/" + name + ".png"));
}

}

// The sheet has to be loaded before ferrisPicture() looks up a frame by name.
FerrisBoard::FerrisBoard() : PrizeBoard({356, 356}, Place::Motif) { app().frames().loadSheet(kFerrisArt + ".plist"); }

void FerrisBoard::arrange(const std::vector<PlainChoice>& choices) {
    constexpr float kStandBelowAxle = 145, kPrizeWidth = 112;
    constexpr Vec2 kWindow{74, 49};
    std::vector<Own<Node>> cabins;
    _cabins.clear();
    for (const PlainChoice& choice : choices) {
        // The colours repeat after six: index 0 takes cabin1, index 5 cabin6 and index 6 cabin1
        // again.
        auto cabin = ferrisPicture("cabin" + std::to_string(cabins.size() % kCabinColors + 1));
        cabin->setAnchor({0.5f, 1});
        cabin->addChild(makeLowPrize(choice.prize, kPrizeWidth))->setPosition(kWindow);
        // The handle is taken before the move, while `cabin` still points to the node.
        _cabins.emplace_back(cabin.get());
        cabins.push_back(std::move(cabin));
    }
    Node* stand = addChild(ferrisPicture("stand"));
    stand->setScale(kFerrisScale);
    // The offset shrinks with the picture: 145 * 0.6 = 87, which puts the stand at a height of 24
    // - 87 = -63.
    stand->setPosition(kAxle - Vec2{0, kStandBelowAxle * kFerrisScale});
    _wheel = addChild(std::make_unique<LuckyWheel>(kFerrisArt, std::move(cabins),
                                                   LuckyWheel::Form{.slicesAt = 196, .pointerAt = 226, .hang = true},
                                                   [] { playMusic("click"); }));
    _wheel->setScale(kFerrisScale);
    _wheel->setPosition(kAxle);
    // A board that is built anew after a win starts at the last winner instead of the first cabin.
    if (!_lastWon.empty()) _wheel->turnTo(static_cast<int>(_lastWon.front()));
}

float FerrisBoard::reveal(const std::vector<size_t>& won) {
    constexpr float kComesCloser = 0.3f;
    // The cabin's handle is copied into the callback, so the callback does not depend on
    // `_cabins`, which arrange() clears.
    const auto stand = [this, cabin = _cabins[won.front()]] {
        _wheel->light();
        cabin->setZOrder(2);
        cabin->run(action::scaleTo(kComesCloser, 1.5f).eased(ease::backOut()));
    };
    _wheel->spin(static_cast<int>(won.front()), {_wheel.get(), stand});
    return LuckyWheel::kSpinSeconds + kComesCloser;
}

}
