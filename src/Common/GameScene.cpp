/*
 * Keeps one handle to the current scene, which enterScene sets and every question here reads
 * through scene(). The header is not stored but looked up by name in that scene's layer each time.
 * Before the first scene, the questions answer false, null or empty.
 */
#include "src/Common/GameScene.h"

#include "engine/App.h"
#include "src/Include/Screen.h"

namespace ravo {

namespace {
struct CurrentScene : Single<CurrentScene> {
    Handle<GameScene> scene;
};
bool isNamed(std::string_view name) { return scene() && scene()->name() == name; }
}

GameScene* scene() { return CurrentScene::getInstance().scene.get(); }

GameScene* enterScene(Own<GameScene> next) {
    GameScene* entered = next.get();
    // Set before the scene is handed over, so that code run by runScene already finds the new one.
    CurrentScene::getInstance().scene = entered;
    app().runScene(std::move(next));
    return entered;
}

bool inTheme() { return isNamed("PlayScene"); }
bool isThemeScene() { return isNamed("PlayScene"); }
bool isLoginScene() { return isNamed("LoginScene"); }
bool inRodoVevev() { return isNamed("RodoVevevScene"); }
bool isInLobby() { return scene() && scene()->sceneName == "LobbyScene"; }

HeaderWidget* getHeader() {
    return scene() ? dynamic_cast<HeaderWidget*>(scene()->layer().childByName("Header_Node")) : nullptr;
}

std::string getCurSceneName() { return getHeader() ? getHeader()->curSceneName : std::string(); }

float addDialog(Own<Node> dialog, bool isPortrait) {
    const float scale = isPortrait ? SHRINKSCALE_V() : SHRINKSCALE_H();
    if (!scene()) return scale;
    dialog->setScale(scale);
    // For portrait, width and height change places in the centre point.
    dialog->setPosition(isPortrait ? Vec2{FRAME_HEIGHT() / 2, FRAME_WIDTH() / 2}
                                   : Vec2{FRAME_WIDTH() / 2, FRAME_HEIGHT() / 2});
    scene()->addChild(std::move(dialog), 3);
    return scale;
}

}
