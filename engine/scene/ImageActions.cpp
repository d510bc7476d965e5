// The actions that need to know what an image node is.

#include "engine/App.h"
#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"

namespace ravo::action {

Action progressFromTo(float seconds, float from, float to) {
    return tween(seconds, [from, to](Node& node, float part) {
        if (auto* bar = dynamic_cast<ProgressBar*>(&node)) bar->setPercentage(from + (to - from) * part);
    });
}

Action frames(std::vector<std::string> frameNames, float secondsEach, bool loop) {
    std::vector<SpriteFramePtr> images;
    // Names without an image are dropped, which also shortens the whole run.
    for (const std::string& name : frameNames)
        if (auto image = app().frames().image(name)) images.push_back(std::move(image));
    // Without this return, count - 1 would be -1 and the clamp below would have crossed bounds.
    if (images.empty()) return sequence({});
    const float seconds = secondsEach * static_cast<float>(images.size());
    Action once = tween(seconds, [images = std::move(images)](Node& node, float part) {
        const auto count = static_cast<float>(images.size());
        // With 4 images, a part of 0.5 gives index 2; a part of 1 gives 4 and is held at 3.
        const auto index = static_cast<size_t>(std::clamp(part * count, 0.0f, count - 1));
        if (auto* sprite = dynamic_cast<Sprite*>(&node)) sprite->setFrame(images[index]);
    });
    return loop ? forever(std::move(once)) : std::move(once);
}

}
