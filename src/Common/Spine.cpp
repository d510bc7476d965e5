/*
 * Puts skeleton animations into the scene and loads or unloads the images of frame animations.
 * addSpineAnimation() hooks completed() to the skeleton's end, which removes it unless it is
 * retained and then calls the caller back, at once or after a delay. Preloading and unloading
 * build the same paths, so both need the same lists and prefix.
 */
#include "src/Common/Spine.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "src/Common/PackageHook.h"
#include "src/Common/Reports.h"

#include <fmt/format.h>

namespace ravo {

namespace {

void reportMissing(std::string_view file) {
    libDebug::reportClientError(REPORT_CLIENT_ERROR::MISS_FILE,
                                packageHook().getResInfoByResPath(file).set("msg", "spine"));
}

void completed(const Handle<Skeleton>& skeleton, const Handle<Node>& parent, const SpinePlay& how) {
    // In the next frame: not inside its own event.
    if (!how.isRetain && parent)
        parent->run(action::sequence(action::wait(0), action::call([skeleton] {
                                         if (skeleton) skeleton->removeFromParent();
                                     })));
    if (!how.completeCallback) return;
    // Called directly, while the skeleton that isn't retained is still in place: its removal waits
    // for the next frame.
    if (how.callbackDelay <= 0) return how.completeCallback(skeleton.get());
    // One that goes can't wait: its actions go with it.
    const NodeHandle waits = how.isRetain ? NodeHandle(skeleton) : parent;
    // If the node that should wait is gone, the delayed callback is not made. The skeleton may go
    // during the wait as well, so the callback must expect null.
    if (waits)
        waits->run(action::sequence(action::wait(how.callbackDelay),
                                    action::call([skeleton, call = how.completeCallback] { call(skeleton.get()); })));
}

/// The i-th name of "coin_%d.png" or "coin_%02d.png".
std::string numbered(const std::string& pattern, int i) {
    // In "coin_%02d.png" the text between '%' and 'd' gives the width 2, so image 7 is
    // "coin_07.png". A pattern without a placeholder is returned as it is.
    const size_t from = pattern.find('%'), to = pattern.find('d', from);
    if (to == std::string::npos) return pattern;
    const int digits = static_cast<int>(Value(pattern.substr(from + 1, to - from - 1)).asInt());
    return fmt::format("{}{:0{}}{}", pattern.substr(0, from), i, digits, pattern.substr(to + 1));
}

template <class F>
void eachImage(const std::vector<FrameImages>& frames, const std::string& prefix, F call) {
    // Images are numbered from 1: a count of 3 gives 1, 2 and 3.
    for (const FrameImages& each : frames)
        for (int i = 1; i <= each.count; ++i) call(prefix + numbered(each.pattern, i));
}

}

// Returns null without a parent or when the skeleton can't be created, which is also reported. A
// wrong animation name only gives a warning, and the skeleton is still added.
Skeleton* addSpineAnimation(Node* parent, std::string_view file, SpinePlay how) {
    if (!parent) return nullptr;
    auto skeleton = Skeleton::create(file);
    if (!skeleton) {
        reportMissing(file);
        return nullptr;
    }
    skeleton->setPosition(how.pos);
    skeleton->setTimeScale(how.timeScale);
    if (!skeleton->play(how.animateName, how.isLoop))
        log::warning("skeleton {}: no animation {}", file, how.animateName);
    // The parent owns the skeleton from here on; the pointer returned to the caller does not keep
    // it alive.
    Skeleton* shown = parent->addChild(std::move(skeleton), how.zOrder);
    // Both nodes are held by handle, since either may be gone when the animation completes.
    shown->setOnComplete([shown = Handle(shown), parent = Handle(parent), how = std::move(how)](const std::string&) {
        completed(shown, parent, how);
    });
    return shown;
}

Skeleton* addAnimationSimple(Node* parent, std::string_view file, SpinePlay how) {
    // A loop has to be retained: completed() would otherwise take it away after its first round.
    how.isRetain |= how.isLoop;
    return addSpineAnimationInTheme(parent, file, std::move(how));
}

void spChangeAnimation(Skeleton* node, std::string_view animation, bool isLoop) {
    if (!node) return;
    // Without this, bones and slots that the old animation moved and the new one doesn't touch
    // would stay as they were.
    node->setToSetupPose();
    node->play(animation, isLoop);
}

void preLoadResAsync(const std::vector<FrameImages>& frameAnimate, const std::vector<std::string>& plistAnimate,
                     const std::string& prefixStr) {
    // The sheet is loaded in the callback, after its image, so the image is not first read in the
    // middle of a frame.
    for (const std::string& sheet : plistAnimate)
        app().textures().fileAsync(
            prefixStr + sheet + ".png",
            [plist = prefixStr + sheet + ".plist"](const TexturePtr&) { app().frames().loadSheet(plist); });
    eachImage(frameAnimate, prefixStr,
              [](const std::string& image) { app().textures().fileAsync(image, [](const TexturePtr&) {}); });
}

void unloadRes(const std::vector<FrameImages>& frameAnimate, const std::vector<std::string>& plistAnimate,
               const std::string& prefixStr) {
    for (const std::string& sheet : plistAnimate) {
        // The frames go before the texture they are cut from.
        app().frames().unloadSheet(prefixStr + sheet + ".plist");
        app().textures().unload(prefixStr + sheet + ".png");
    }
    eachImage(frameAnimate, prefixStr, [](const std::string& image) { app().textures().unload(image); });
}

}
