/*
 * Builds a prize board as a wheel of equal slices, one for each choice, and turns it to the prize
 * that was won. arrange makes the slices, passes their ownership to the LuckyWheel and keeps only
 * handles to them in _slices. reveal uses the won index both for the spin and to find the slice to
 * light, so arrange has to run first and the order of the choices has to stay the same in between.
 */
#include "src/Hosts/ActivityCenter/WheelBoard.h"

#include "engine/App.h"
#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Music.h"
#include "src/Common/Nodes.h"
#include "src/UI/LuckyWheel.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace ravo {

namespace {

constexpr float kWheelScale = 0.55f, kWheelDrop = 26;  // the pointer stands above the wheel
constexpr float kSliceRadius = 236, kPrizeRadius = 165;
constexpr Color kSliceEdge{74, 36, 2, 255},
    kSliceColors[] = {
        {208, 28, 50, 255}, {31, 102, 224, 255}, {30, 160, 60, 255}, {124, 40, 200, 255}, {240, 112, 26, 255}};

/// The last of five, nine ... slices would have the colour of the first.
Color colorOfSlice(size_t slice, size_t count) {
    // With five slices the last has index 4, and 4 % 4 would repeat colour 0 beside the first
    // slice, so it takes the fifth colour. A single slice takes that one too.
    constexpr size_t kTurn = 4;
    return kSliceColors[slice + 1 == count && slice % kTurn == 0 ? kTurn : slice % kTurn];
}

/// As large as the slice is wide where the prize stands; a few wide slices are bound by the rim.
float prizeSide(size_t slices) {
    constexpr float kOfWidth = 0.83f, kMost = 140;
    // One slice would give sin(pi) = 0 below, and so a prize without size.
    if (slices < 3) return kMost;
    // The width is the chord at the prize's radius: eight slices give 0.83 * 330 * sin(22.5°),
    // about 105. Five would give about 161 and are cut to 140.
    return std::min(kMost,
                    kOfWidth * 2 * kPrizeRadius * std::sin(std::numbers::pi_v<float> / static_cast<float>(slices)));
}

/// Points up from the wheel's middle.
Own<DrawNode> makeSector(size_t count, Color color) {
    constexpr float kSmooth = 6;  // degrees
    const float step = 360 / static_cast<float>(count);
    // Rounded up, so that no piece of the arc spans more than 6 degrees: eight slices of 45
    // degrees take 8 pieces.
    const int parts = static_cast<int>(std::ceil(step / kSmooth));
    const auto point = [&](int part) {
        const float angle = (static_cast<float>(part) / static_cast<float>(parts) - 0.5f) * step;
        const float radians = angle * std::numbers::pi_v<float> / 180;
        return Vec2{std::sin(radians), std::cos(radians)} * kSliceRadius;
    };
    auto sector = std::make_unique<DrawNode>();
    // One or two slices span 360 or 180 degrees, where a single outline through the middle folds
    // onto itself or goes flat. They are put together from thin triangles instead, without an
    // edge.
    if (count < 3) {
        for (int part = 0; part < parts; ++part) sector->polygon({{}, point(part), point(part + 1)}, color);
        return sector;
    }
    std::vector<Vec2> outline{{}};
    for (int part = 0; part <= parts; ++part) outline.push_back(point(part));
    sector->polygon(std::move(outline), color, 3, kSliceEdge);
    return sector;
}

}

WheelBoard::WheelBoard() : PrizeBoard({356, 356}, Place::Motif) {
    app().frames().loadSheet("poster/textures/wheel.plist");
}

void WheelBoard::arrange(const std::vector<PlainChoice>& choices) {
    const float side = prizeSide(choices.size());
    std::vector<Own<Node>> slices;
    _slices.clear();
    for (const PlainChoice& choice : choices) {
        auto slice = Node::create();
        slice->addChild(makeSector(choices.size(), colorOfSlice(slices.size(), choices.size())));
        const std::string words = choice.text.text();
        Own<Node> prize = makePrize(choice.prize, side);
        if (!words.empty()) {
            auto label = Label::bitmap("commonfonts/prize_fnt01.fnt", words);
            label->setFontSize(side / 2);
            shrinkLabel(label.get(), side, 1);
            prize = std::move(label);
        }
        slice->addChild(std::move(prize))->setPosition({0, kPrizeRadius});
        // The handle is taken before the slice moves into the list that the wheel will own.
        _slices.emplace_back(slice.get());
        slices.push_back(std::move(slice));
    }
    _wheel = addChild(std::make_unique<LuckyWheel>("poster/textures/wheel", std::move(slices),
                                                   LuckyWheel::Form{.slicesAt = 0}, [] { playMusic("click"); }));
    _wheel->setScale(kWheelScale);
    _wheel->setPosition({0, -kWheelDrop});
    if (!_lastWon.empty()) _wheel->turnTo(static_cast<int>(_lastWon.front()));
}

// `won` must not be empty, and its first index must be below the number of slices. Further wins do
// not move the wheel.
float WheelBoard::reveal(const std::vector<size_t>& won) {
    const auto light = [slice = _slices[won.front()], count = _slices.size()] {
        auto gleam = makeSector(count, {255, 255, 255, 255});
        gleam->setBlend(Blend::Additive);
        gleam->run(action::forever(action::sequence(action::fadeTo(0.2f, 30), action::fadeTo(0.2f, 130))));
        slice->addChild(std::move(gleam));
    };
    _wheel->spin(static_cast<int>(won.front()), {_wheel.get(), light});
    return LuckyWheel::kSpinSeconds;
}

}
