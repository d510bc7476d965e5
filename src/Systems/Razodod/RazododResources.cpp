/*
 * Builds the resource paths of the challenge and its mini-games and hands them to the shared
 * sprite and music helpers. Images go through setSheetImage, which loads a package's sheet before
 * it names a frame in it. Sounds and skeletons differ only in the folders put around the name.
 */
#include "src/Systems/Razodod/RazododResources.h"

#include "engine/App.h"
#include "engine/render/View.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Music.h"
#include "src/Common/Nodes.h"
#include "src/Model/User.h"
#include "src/UI/Adapt.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

namespace {

void setSheetImage(Node* node, const std::string& sheet, std::string_view name) {
    // The sheet is loaded first because the name below points into it. Group "mission_icon" and
    // name "icon1" load "razodod_uzederezu_v2/textures/mission_icon.plist" and then ask for
    // "#razodod_uzederezu_v2/textures/mission_icon/icon1.png".
    app().frames().loadSheet(sheet + ".plist");
    updateSpriteWithFile(dynamic_cast<Sprite*>(node), fmt::format("#{}/{}.png", sheet, name));
}

}

void RazododResources::updateResByConfig(Node* sprite, std::string_view group, std::string_view name) {
    setSheetImage(sprite, fmt::format("{}/textures/{}", kPackage, group), name);
}

void RazododResources::updateMiniGameResByConfig(Node* sprite, std::string_view package, std::string_view name) {
    setSheetImage(sprite, fmt::format("bc_minigame/{}/textures/main", package), name);
}

std::string RazododResources::getMiniGameSpinePath(std::string_view package, std::string_view name) {
    return fmt::format("bc_minigame/{}/spines/{}/spine", package, name);
}

void RazododResources::playMusic(std::string_view name) { ravo::playMusic(name, fmt::format("{}/sounds/", kPackage)); }
void RazododResources::stopMusic(std::string_view name) { ravo::stopMusic(name); }

void RazododResources::playMiniGameMusic(std::string_view name, std::string_view package) {
    ravo::playMusic(name, fmt::format("bc_minigame/{}/sounds/", package));
}

float RazododResources::getChangeWidth() { return spareRoom({1280, 720}).width; }
float RazododResources::getChangeHeightInPortait() { return spareRoom({720, 1280}).height; }
// Splits the players by the parity of their id, so a player gets the same answer on each call.
bool RazododResources::getBCAbtestColor() { return User::getInstance().getUserId() % 2 == 0; }

}
