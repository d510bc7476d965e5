/*
 * Helpers that turn a node into a language label or hang a skeleton on it. The label helpers
 * return the label for further styling; the skeleton helper prefers the folder with the language's
 * suffix and plays a list of steps in order.
 */
#include "src/UI/LittleGame.h"

#include "engine/storage/Files.h"
#include "src/Common/Spine.h"
#include "src/UI/Language/LanguageController.h"

#include <fmt/core.h>

namespace ravo {

LanguageLabel& setLabelLanguageString(Node* label, LanguageText text, float scale, float offset, float maxWidth) {
    return ctorUIComponent<LanguageLabel>(label)
        .setOriginMaxScale(scale)
        .setOriginOffset({0, offset})
        .setOriginMaxWidth(maxWidth)
        .setStringConfig(std::move(text));
}

LanguageLabel& setLabelLanguageStringWithTTF(Node* label, LanguageText text) {
    return ctorUIComponent<LanguageLabel>(label).setStringConfig(std::move(text));
}

Skeleton* loadLanguageSpineToNode(Node* holder, std::string_view package, std::string_view path,
                                  const std::vector<SpineStep>& steps) {
    const std::string suffix = LanguageController::getInstance().getActivityLanguageResSuffix();
    std::string file = fmt::format("{}{}/{}/spine", package, suffix, path);
    // With the package "p", suffix "_x" and path "q", "p_x/q/spine" is tried before "p/q/spine".
    // The plain one is not checked here.
    if (!app().files().exists(file + ".json")) file = fmt::format("{}/{}/spine", package, path);

    // Without steps the animation "animation" plays once.
    const SpineStep first = steps.empty() ? SpineStep{"animation"} : steps.front();
    Skeleton* skeleton =
        addSpineAnimation(holder, file, {.animateName = first.animation, .isRetain = true, .isLoop = first.loop});
    // Starts at 1, as the first step already plays, and does nothing without a skeleton.
    for (size_t i = 1; skeleton && i < steps.size(); ++i) skeleton->queue(steps[i].animation, steps[i].loop);
    return skeleton;
}

}
