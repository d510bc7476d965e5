#include "src/Controllers/Lobby/View/Balance.h"

#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Common/Nodes.h"
#include "src/HControllers/LabelNumRoll.h"
#include "src/UI/UIComponent.h"

namespace ravo {

namespace {

constexpr int kCoins = 12, kAboveDialogs = 10;
constexpr float kFlight = 0.7f, kRoll = 1;
constexpr float kPlateOrder = 40, kFlightOrder = 41;  // global orders
constexpr float kLinger = 0.4f;
constexpr int kLowerPlate = 0xBA1A;  // the action that ends raise()

/// The header of an upright slot lies outside the window while a dialog has turned the device.
Vec2 insideWindow(Vec2 world) {
    const Size window = getSceneSize();
    return {std::clamp(world.x, 0.0f, window.width), std::clamp(world.y, 0.0f, window.height)};
}

}

Balance::Balance(Node* plate, ANIMATE::FrameSet coins, float maxWidth)
    : _label(plate ? plate->item<Label>("label") : nullptr),
      _icon(plate ? plate->item("icon") : nullptr),
      _coins(std::move(coins)),
      _maxWidth(maxWidth) {
    show(0);
}

void Balance::show(double balance) {
    _target = balance;
    if (!_label) return;
    auto& roll = ctorUIComponent<LabelNumRoll>(_label.get());
    roll.nrStopRoll();
    roll.nrSetCurValue(balance, parseValueWithoutKB);
    shrinkLabel(_label.get(), _maxWidth, 1);
}

void Balance::rollTo(double balance) {
    _target = balance;
    if (!_label) return;
    ctorUIComponent<LabelNumRoll>(_label.get())
        .nrStartRoll(
            {}, balance, kRoll, parseValueWithoutKB,
            {.nrValueFunc = [label = _label, width = _maxWidth](double) { shrinkLabel(label.get(), width, 1); }});
}

float Balance::fly(Vec2 from, double before, double amount, Node* parent, Vec2 offset) {
    _target = before + amount;
    if (!_icon || !parent) {
        rollTo(_target);
        return kRoll;
    }
    playMusic("coin_rain");
    Node* air = parent->addChild(Node::create(), kAboveDialogs);
    const float seconds = ANIMATE::bezierForNewCoins(
        *air, air->localPoint(from), air->localPoint(insideWindow(_icon->worldPoint())) + offset, kCoins, kFlight,
        {.target = _icon, .frames = _coins, .interval = 0.06f});
    air->run(action::sequence(action::wait(seconds + 0.1f), action::removeSelf()));
    // By then another win may be on its way: the counter goes on to what is known.
    _icon->run(action::sequence(action::wait(kFlight), action::call([this] { rollTo(_target); })));
    const float whole = std::max(seconds, kFlight + kRoll);
    air->setGlobalZOrder(kFlightOrder);
    raise(whole + kLinger);
    return whole;
}

void Balance::raise(float seconds) {
    // The plate itself stays where it is: its button must not take touches from the dialog.
    const auto setOrder = [plate = _icon->parent()](float order) {
        for (const char* name : {"plate", "icon", "label"})
            if (Node* part = plate->item(name)) part->setGlobalZOrder(order);
    };
    setOrder(kPlateOrder);
    _icon->run(action::sequence(action::wait(seconds), action::call([setOrder] { setOrder(0); })), kLowerPlate);
}

}
