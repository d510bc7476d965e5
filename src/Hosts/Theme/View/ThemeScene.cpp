#include "src/Hosts/Theme/View/ThemeScene.h"

#include "engine/base/Log.h"
#include "engine/base/Steps.h"
#include "engine/scene/Button.h"
#include "src/Common/Touch.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityTheme/SidebarHost.h"
#include "src/Hosts/Dashboard/DashboardThemeEntry.h"
#include "src/Hosts/Theme/View/Footer.h"
#include "src/Hosts/Theme/View/SlotHeader.h"
#include "src/Hosts/Theme/View/Slots.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/ScreenControl.h"

namespace ravo {

namespace {

constexpr double kAnswerWithin = 25;  // seconds, for "enter_theme"

/// The node shows and hides with these two events.
void showWith(Node& node, std::string_view show, std::string_view hide) {
    EventCenter& events = EventCenter::getInstance();
    events.registerObjectEvent(
        show, [&node] { node.setVisible(true); }, &node);
    events.registerObjectEvent(
        hide, [&node] { node.setVisible(false); }, &node);
}

}

void ThemeScene::enter(int themeId) {
    endGame();  // from slot to slot
    const std::string from = scene() ? scene()->sceneName : std::string();
    auto* entered = static_cast<ThemeScene*>(enterScene(std::make_unique<ThemeScene>(themeId)));
    entered->from = from;
    entered->load();
}

ThemeScene::ThemeScene(int themeId) : GameScene("PlayScene"), _answeredUpTo(potp().lastStamp()) {
    _theme = layer().addChild(makeTheme(themeId));
    const ThemeRow& row = themeRow(themeId);
    _theme->themeid = themeId;
    _theme->themeResourceId = row.resourceId;
    _theme->baseBet = row.basebet;
    _ctl = std::make_unique<ThemeControl>(*_theme, *this);
}

void ThemeScene::load() {
    potp().registerCmd(
        ENTER_THEME,
        [this](const Reply& reply) {
            // Neither one that comes twice, nor what he asked for before he went back and chose another slot.
            const int themeId = _ctl->getThemeId();
            if (reply.timestamp <= _answeredUpTo || reply.data["theme_id"].asInt(themeId) != themeId) return;
            _answeredUpTo = reply.timestamp;
            _ctl->entry().onEnter(reply.data);
        },
        this);
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::SYSTEM::REQUEST_REFUSED,
        [this](const Value& request) {
            if (request["cmd"].text() == ENTER_THEME && request["_timestamp"].asInt() > _answeredUpTo)
                _ctl->entry().giveUpLoading("SLOT.cannot_show");
        },
        this);
    _ctl->entry().onLoading({this, [this] { requestEntry(); }, "slot's loading"});
}

/// The slot's own pictures are there: now it can be built, and the server is asked to let the player in.
void ThemeScene::requestEntry() {
    auto* header = layer().addChild(std::make_unique<SlotHeader>(), 2);
    header->curSceneName = sceneName;
    User::getInstance().setHeader(header);
    _ctl->bars().setHeader(header);
    // The back key is a way out too, unless something lies over the slot.
    const auto back = [this, header = Handle<HeaderWidget>(header)] {
        auto* lobby = header ? header->item<Button>("root.btn_lobby") : nullptr;
        if (lobby && _ctl->isFinishTryingEnter()) lobby->tap();
    };
    addKeyboardEvent(&layer(), back, {.onetimeonly = false});         // not the scene: frames lie below that
    _sidebar = layer().addChild(std::make_unique<SidebarHost>(), 1);  // below the footer
    auto* footer = layer().addChild(std::make_unique<Footer>(*_ctl), 1);
    _ctl->bars().setFooter(footer);
    showWith(*footer, EVENTNAMES::THEME::FOOTER_SHOW, EVENTNAMES::THEME::FOOTER_HIDE);
    showWith(*header, EVENTNAMES::THEME::HEADER_SHOW, EVENTNAMES::THEME::HEADER_HIDE);
    auto* missions = layer().addChild(std::make_unique<DashboardThemeEntry>(_ctl->getThemeId()), 1);
    showWith(*missions, EVENTNAMES::THEME::FOOTER_SHOW, EVENTNAMES::THEME::FOOTER_HIDE);
    _sidebar->open(*_ctl);
    potp().send(ENTER_THEME, Value::map({{"theme_id", _ctl->getThemeId()}}), true);
    steps(this, "slot's answer").wait(kAnswerWithin).then([this, before = _answeredUpTo] {
        if (_answeredUpTo == before) _ctl->entry().giveUpLoading("SLOT.no_answer");
    });
}

/// False: no slot is open.
bool ThemeScene::endGame() {
    auto* slot = dynamic_cast<ThemeScene*>(scene());
    if (!slot || std::exchange(slot->_left, true)) return false;
    potp().unregisterCmd(ENTER_THEME);
    if (slot->_sidebar) slot->_sidebar->close();
    slot->_ctl->onExit();
    return true;
}

/// Nothing of the game goes on beside the next scene. A new login leads out of the slot without `endGame`: the server
/// has ended it, but its pictures are still here.
void ThemeScene::exited() {
    if (!_left && _theme) _theme->onExit();
    _ctl.reset();
}

void ThemeScene::leave() {
    if (!endGame()) return;
    ScreenControl::getInstance().setScreenOrientation(false);
    LobbyControl::getInstance().initScene("LobbyScene", true);
}

}
