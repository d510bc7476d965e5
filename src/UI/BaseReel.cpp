/*
 * Turns a ring of nodes by a single number, _cells, the index at the origin. A spin passes through
 * speeding up, cruising and braking with a small bounce, and each phase starts the next. All of
 * them move the ring through moveTo, which wraps the number and places the nodes. The stop order
 * and the finish key are only stored when set, and take effect in cruise and slowDown.
 */
#include "src/UI/BaseReel.h"

#include "engine/scene/Action.h"

#include <algorithm>
#include <cmath>

namespace ravo {

BaseReel::BaseReel(std::vector<Item> items, Options options, std::function<void()> onStop)
    : _options(options), _onStop(std::move(onStop)) {
    for (Item& item : items) _items.emplace_back(item.key, addChild(std::move(item.node)));
    moveTo(static_cast<float>(options.startIndex));
}

int BaseReel::currentKey() const {
    // Shortly before the wrap, 4.6 of 5 items rounds to 5; the modulo turns that into item 0.
    return _items.empty() ? 0 : _items[static_cast<size_t>(std::lround(_cells)) % _items.size()].first;
}

void BaseReel::startSpin() {
    if (std::exchange(_spinning, true)) return;
    _stopOrdered = false;
    // Half of speed times time, in cells: the defaults give 5000 / 160 * 1 / 2 = 15.625. The curve
    // t * t then ends at exactly maxSpeed, so cruising follows without a jerk.
    const float way = _options.maxSpeed / _options.cellHeight * _options.speedUpTime / 2;
    const auto speedUp = [this, from = _cells, way](Node&, float t) { moveTo(from + way * t * t); };
    run(action::sequence(action::wait(_options.delayBeforeSpin), action::tween(_options.speedUpTime, speedUp),
                         action::call([this] { cruise(); })));
}

void BaseReel::cruise() {
    setUpdate([this, left = static_cast<double>(_options.rotateTime)](double seconds) mutable {
        moveTo(_cells + _options.maxSpeed / _options.cellHeight * static_cast<float>(seconds));
        left -= seconds;
        if (left > 0 && !_stopOrdered) return;
        setUpdate({});
        slowDown();
    });
}

/// It always takes the same time: still at full speed, the ring skips as many whole cells as the key needs.
void BaseReel::slowDown() {
    const float bounce = _options.downBounce / _options.cellHeight;
    const float braking = _options.maxSpeed / _options.cellHeight * _options.speedDownTime / 2;
    float rest = std::ceil(_cells + braking - bounce);
    // With the defaults and _cells at 2, rest is 26 and way 24.125. It must be computed before
    // rest is swapped for the key's index, as it sets the braking speed; it exceeds the ideal
    // braking way by less than one cell.
    const float way = rest + bounce - _cells;
    const auto wanted = std::ranges::find_if(_items, [this](const auto& item) { return item.first == _finishKey; });
    if (wanted != _items.end()) rest = static_cast<float>(wanted - _items.begin());

    const auto brake = [=, this](Node&, float t) { moveTo(rest + bounce - way * (1 - t) * (1 - t)); };
    const auto settle = [=, this](Node&, float t) { moveTo(rest + bounce * (1 - t)); };
    const auto stopped = [this] {
        // Cleared first, so that onStop may start the next spin.
        _spinning = false;
        if (_onStop) _onStop();
    };
    run(action::sequence(action::tween(_options.speedDownTime, brake), action::tween(_options.downBounceTime, settle),
                         action::call(stopped)));
}

void BaseReel::moveTo(float cells) {
    if (_items.empty()) return;
    const auto count = static_cast<float>(_items.size());
    // Braking can start below zero, and floor wraps that too: -21 of 5 items becomes 4.
    _cells = cells - count * std::floor(cells / count);
    float index = 0;
    for (const auto& [key, node] : _items) {
        // The shortest way round the ring: with 5 items and _cells at 4, item 0 stands 1 above,
        // not 4 below. The index counts on even for a node that is gone, so the others keep their
        // places.
        const float above = std::remainder(index++ - _cells, count);
        if (!node) continue;
        node->setPosition({0, above * _options.cellHeight});
        node->setVisible(std::abs(above) < static_cast<float>(_options.itemCount + 1) / 2);
    }
}

}
