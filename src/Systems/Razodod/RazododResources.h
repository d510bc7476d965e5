#pragma once
// Images, skeletons and sounds of the challenge's four packages. A mini-game's package is named by its key.

#include <string>
#include <string_view>

namespace ravo {

class Node;

class RazododResources {
public:
    static constexpr std::string_view kPackage = "razodod_uzederezu_v2";

    /// Gives a sprite the image "textures/<group>/<name>" of the challenge's package.
    static void updateResByConfig(Node* sprite, std::string_view group, std::string_view name);
    /// The same with "textures/main/<name>" of a mini-game's package.
    static void updateMiniGameResByConfig(Node* sprite, std::string_view package, std::string_view name);
    static std::string getMiniGameSpinePath(std::string_view package, std::string_view name);

    static void playMusic(std::string_view name);
    static void stopMusic(std::string_view name);
    static void playMiniGameMusic(std::string_view name, std::string_view package);
    static void stopMiniGameMusic(std::string_view name) { stopMusic(name); }

    // How much larger than 1280 x 720, or 720 x 1280, the window is, in layout units.
    static float getChangeWidth();
    static float getChangeHeightInPortait();
    static bool getBCAbtestColor();  ///< the blue art
};

}
