/*
 * Keeps a pool of coin sprites and moves them by speed and gravity. setCount() fills the pool,
 * update() counts down the wait of a hidden coin, leap() throws it with random speed and size, and
 * a coin that has fallen below the edge is hidden to wait again. Sprites are reused, not removed.
 */
#include "src/Hosts/Theme/View/CoinRain.h"

#include "engine/App.h"
#include "engine/render/View.h"

#include <fmt/core.h>

#include <cmath>

namespace ravo {

namespace {

constexpr int kFrames = 24;
constexpr float kGravity = 1500, kBelow = 60;

double between(double from, double to) { return from + (to - from) * app().random().real(); }

}

Handle<CoinRain> CoinRain::in(Node* place, int count) {
    if (!place) return {};
    CoinRain* rain = place->addChild(std::make_unique<CoinRain>(count));
    // Undoes the offset and scale of the layout, so that positions here are in window units: under
    // a place scaled to 0.5 the rain gets scale 2.
    const Affine toWindow = place->toWorld().inverse();
    rain->setPosition(toWindow.apply({}));
    rain->setScale(toWindow.a);
    return rain;
}

CoinRain::CoinRain(int count) {
    setSize(app().view().size());
    app().frames().loadSheet("commonEffect/textures/new_coins.plist");
    for (int i = 1; i <= kFrames; ++i)
        if (auto frame = app().frames().find(fmt::format("commonEffect/textures/new_coins/{}.png", i)))
            _frames.push_back(std::move(frame));
    if (_frames.empty()) _frames.push_back(app().frames().image("coin.png"));  // the package is still to come
    setCount(count);
    setUpdate([this](double seconds) { update(seconds); });
}

void CoinRain::setCount(int count) {
    // With a smaller count the surplus coins stay in the pool, but don't leap again after landing.
    _wanted = static_cast<size_t>(count);
    while (_coins.size() < _wanted) {
        Sprite* sprite = addChild(std::make_unique<Sprite>(_frames.front()));
        sprite->setVisible(false);
        _coins.push_back({.sprite = sprite, .wait = between(0, 1.6)});
    }
}

/// Just as high as it takes to come near the upper edge.
void CoinRain::leap(Coin& coin) const {
    const double height = size().height * between(0.55, 1.05);
    // A speed of sqrt(2gh) just reaches the height h: for 600 that is about 1342 per second. The
    // leap starts 60 below the edge, so its top lies at 540.
    coin.speed = {static_cast<float>(between(-260, 260)), static_cast<float>(std::sqrt(2 * kGravity * height))};
    coin.frameSpeed = between(18, 40) * (coin.speed.x < 0 ? -1 : 1);
    coin.sprite->setPosition({size().width * static_cast<float>(between(0.1, 0.9)), -kBelow});
    coin.sprite->setScale(static_cast<float>(between(0.55, 1.15)));
    coin.sprite->setVisible(true);
}

void CoinRain::update(double seconds) {
    const auto step = static_cast<float>(seconds);
    for (size_t i = 0; i < _coins.size(); ++i) {
        Coin& coin = _coins[i];
        if (!coin.sprite->visible()) {
            if (i < _wanted && (coin.wait -= seconds) <= 0) leap(coin);
            continue;
        }
        coin.speed.y -= kGravity * step;
        coin.sprite->setPosition(coin.sprite->position() + coin.speed * step);
        // The added 24 keeps a backward spin from going below 0: 0.2 - 0.7 + 24 gives 23.5.
        coin.frame = std::fmod(coin.frame + coin.frameSpeed * seconds + kFrames, kFrames);
        // The modulo also serves the single fallback image, where every index has to become 0.
        coin.sprite->setFrame(_frames[static_cast<size_t>(coin.frame) % _frames.size()]);
        if (coin.speed.y > 0 || coin.sprite->position().y > -kBelow) continue;
        coin.sprite->setVisible(false);
        coin.wait = between(0, 0.3);
    }
}

}
