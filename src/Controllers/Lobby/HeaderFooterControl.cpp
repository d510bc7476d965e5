#include "src/Controllers/Lobby/HeaderFooterControl.h"

#include "engine/base/Log.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Controllers/Theme/ThemeControl.h"
#include "src/Include/Screen.h"
#include "src/Model/User.h"

namespace ravo {

namespace {

constexpr float kMove = 0.35f, kStay = 3;

/// Slides out from under the header, and back.
void hang(Node& tip, const HeaderFooterControl::Hook& hook) {
    const Vec2 away = hook.at + Vec2{0, 200};
    tip.setScale(hook.scale);
    tip.setPosition(away);
    tip.run(action::sequence(action::moveTo(kMove, hook.at).eased(ease::sineOut()), action::wait(kStay),
                             action::moveTo(kMove, away).eased(ease::sineIn()), action::removeSelf()));
}

}

HeaderWidget* HeaderFooterControl::getCurHeader() const { return User::getInstance().header.get(); }

HeaderFooterControl::Hook HeaderFooterControl::hook() const {
    constexpr float kWidth = 530, kInSlot = 0.62f;
    const HeaderWidget* header = getCurHeader();
    const Size window = app().view().size();
    const float y = header ? header->worldPoint().y : window.height, scale = SHRINKSCALE_H();
    if (!isThemeScene()) return {{window.width / 2, y}, scale};
    return {{window.width - kWidth / 2 * scale * kInSlot, y}, scale * kInSlot};
}

bool HeaderFooterControl::isEnterThemeLoading() const {
    const ThemeControl* slot = themeCtl();
    return slot && !slot->isFinishTryingEnter();
}

void HeaderFooterControl::addHeaderTip(std::string_view from, HeaderTip make) {
    _kinds[std::string(from)] = std::move(make);
}

void HeaderFooterControl::pushHeaderTipData(std::string_view from, Value show) {
    if (!_kinds.contains(from)) return log::warning("header notice {}: nobody offers it", from);
    _waiting.emplace_back(from, std::move(show));
    if (!_timer) _timer = app().scheduler().every(this, 0, [this] { showNext(); });
}

void HeaderFooterControl::reset() {
    _waiting.clear();
    if (_shown) _shown->removeFromParent();
}

void HeaderFooterControl::showNext() {
    const HeaderWidget* header = getCurHeader();
    if (_shown || (header && header->getLevelUpDoing())) return;
    if (_waiting.empty()) return app().scheduler().cancel(std::exchange(_timer, 0));
    if (!header || !header->shown() || !scene()) return;
    const auto [from, show] = std::move(_waiting.front());
    _waiting.pop_front();
    Own<Node> tip = _kinds.find(from)->second(show);
    if (!tip) return;
    // Behind the header, over the rest of the scene.
    _shown = scene()->layer().addChild(std::move(tip), header->zOrder() - 1);
    hang(*_shown, hook());
    playMusic("game3");
}

}
