/*
 * Queues notices and slides them in below the header one by one, and answers what the header and
 * the played slot are doing. `pushHeaderTipData` queues a notice and starts a timer; `showNext`
 * waits for a free turn, has the maker registered for that kind build the node, then hangs it and
 * lets it slide. `_shown` refers to the notice on screen and holds back the next until it is gone.
 */
#include "src/Controllers/Lobby/HeaderFooterControl.h"

#include "engine/base/Log.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Common/Rooms.h"
#include "src/Common/ThemePause.h"
#include "src/Include/Screen.h"
#include "src/Model/User.h"

namespace ravo {

namespace {

constexpr float kMove = 0.35f, kStay = 3;

}

HeaderWidget* HeaderFooterControl::getCurHeader() const { return User::getInstance().header.get(); }

// In a slot the notice is smaller and moves to the right, leaving room for the button: in a window
// 1000 wide at scale 1 its middle is at 1000 - (64 + 265 * 0.62) = 771.7. Without a header the top
// of the window serves as the height.
HeaderFooterControl::Hook HeaderFooterControl::hook() const {
    constexpr float kWidth = 530, kInSlot = 0.62f;
    constexpr float kFavouriteButton = 64;  // it hangs in a slot's corner
    const HeaderWidget* header = getCurHeader();
    const Size window = app().view().size();
    const float y = header ? header->worldPoint().y : window.height, scale = SHRINKSCALE_H();
    if (!isThemeScene()) return {{window.width / 2, y}, scale};
    return {{window.width - (kFavouriteButton + kWidth / 2 * kInSlot) * scale, y}, scale * kInSlot};
}

bool HeaderFooterControl::isEnterThemeLoading() const {
    const PausableTheme* slot = playedTheme();
    return slot && !slot->isFinishTryingEnter();
}

bool HeaderFooterControl::getIsHeaderShow() const {
    const HeaderWidget* header = getCurHeader();
    return inTheme() && header && header->shown();
}

// A slot has the lounge look when its id is the same as the lounge id found for it.
bool HeaderFooterControl::getCurSkinIsLounge() const {
    const PausableTheme* slot = playedTheme();
    return slot && slot->getThemeId() == getLoungeThemeId(slot->getThemeId());
}

void HeaderFooterControl::wireHeader(Node& header) const {
    for (const HeaderPart& add : _parts) add(header);
}

void HeaderFooterControl::addHeaderTip(std::string_view from, HeaderTip make) {
    _kinds[std::string(from)] = std::move(make);
}

// A kind that nobody has registered is dropped here, so it never takes a place in the queue.
// Register the maker before the first push.
void HeaderFooterControl::pushHeaderTipData(std::string_view from, Value show) {
    if (!_kinds.contains(from)) return log::warning("header notice {}: nobody offers it", from);
    _waiting.emplace_back(from, std::move(show));
    if (!_timer) _timer = app().scheduler().every(this, 0, [this] { showNext(); });
}

// The timer may run on; `showNext` cancels it when it finds the queue empty.
void HeaderFooterControl::reset() {
    _waiting.clear();
    if (_shown) _shown->removeFromParent();
}

// Nullptr for an unknown kind, and also when the maker returns none; `showNext` then passes over
// that notice.
Own<Node> HeaderFooterControl::createSrcObject(std::string_view from, const Value& show) const {
    const auto kind = _kinds.find(from);
    return kind == _kinds.end() ? nullptr : kind->second(show);
}

bool HeaderFooterControl::isTipTurnFree() const {
    const HeaderWidget* header = getCurHeader();
    return !_shown && !(header && header->getLevelUpDoing());
}

// Calls on at once when no notice is on screen, otherwise looks again through the scheduler until
// it has gone. Notices that still wait in the queue don't hold it up.
void HeaderFooterControl::afterTip(Once<> next) {
    if (!_shown) return next();
    app().scheduler().once(this, 0, [this, next = std::move(next)]() mutable { afterTip(std::move(next)); });
}

// Needs a scene and a header, which it uses unchecked; `showNext` makes sure of both beforehand.
Node& HeaderFooterControl::hangTip(Own<Node> tip) {
    const Hook place = hook();
    tip->setScale(place.scale);
    tip->setPosition(place.at);
    // Behind the header, over the rest of the scene.
    _shown = scene()->layer().addChild(std::move(tip), getCurHeader()->zOrder() - 1);
    playMusic("game3");
    return *_shown;
}

// The tip must already hang at its final place, which is read as the goal before it is moved 200
// up. It is on its way or in view for 0.35 + 3 + 0.35 = 3.7 seconds and then removes itself, which
// frees the turn.
void HeaderFooterControl::slideTip(Node& tip) {
    const Vec2 place = tip.position();
    const Vec2 away = place + Vec2{0, 200};
    tip.setPosition(away);
    tip.run(action::sequence(action::moveTo(kMove, place).eased(ease::sineOut()), action::wait(kStay),
                             action::moveTo(kMove, away).eased(ease::sineIn()), action::removeSelf()));
}

void HeaderFooterControl::showNext() {
    if (!isTipTurnFree()) return;
    if (_waiting.empty()) return app().scheduler().cancel(std::exchange(_timer, 0));
    const HeaderWidget* header = getCurHeader();
    // While the header is hidden or there is no scene the notice stays in the queue and the timer
    // keeps trying.
    if (!header || !header->shown() || !scene()) return;
    const auto [from, show] = std::move(_waiting.front());
    _waiting.pop_front();
    if (Own<Node> tip = createSrcObject(from, show)) slideTip(hangTip(std::move(tip)));
}

}
