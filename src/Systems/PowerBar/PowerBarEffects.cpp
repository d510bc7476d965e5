/*
 * Wraps skeletons, sounds, timed motions and number labels so that the arena and the offer treat
 * them alike. The motions run on the node they are given and return at once; what has to follow
 * goes into a callback or into after(). A total is set up by showTotal first and can then be moved
 * on with rollTotal.
 */
#include "src/Systems/PowerBar/PowerBarEffects.h"

#include "src/Common/DownloadTypes.h"
#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Common/Nodes.h"
#include "src/HControllers/LabelNumRoll.h"
#include "src/Systems/AnimationCommon/AnimationCommon.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/UIComponent/Attach.h"

#include <algorithm>
#include <cmath>

namespace ravo::crazyClick {

namespace {

std::string wholeNumber(double number) { return FONTS::format(std::floor(number), true); }

/// "animation1_" in English.
std::string languageClip() {
    constexpr std::string_view kOrder[] = {LANGUAGE::ENGLISH, LANGUAGE::JAPANESE, LANGUAGE::CHINESE, LANGUAGE::GERMAN};
    // The place in kOrder gives the clip number, so German yields "animation4_". A language that
    // is not listed falls back to 1, and the order has to match the clips.
    const auto* own = std::ranges::find(kOrder, LanguageController::getInstance().getLanguageKey());
    return "animation" + std::to_string(own == std::end(kOrder) ? 1 : own - kOrder + 1) + "_";
}

}

Skeleton* addSpine(Node& holder, std::string_view folder, SpinePlay how) {
    Skeleton* spine =
        addSpineAnimation(&holder, "crazy_click/spines/" + std::string(folder) + "/spine", std::move(how));
    // The name lets callers find the skeleton again with childByName, as the arena does to remove
    // its guide.
    if (spine) spine->setName(folder);
    return spine;
}

void playLanguagePair(Node& holder, std::string_view folder, bool loopSecond) {
    holder.removeAllChildren();
    const std::string clip = languageClip();
    if (Skeleton* words = addSpine(holder, folder, {.animateName = clip + "1", .isRetain = true}))
        words->queue(clip + "2", loopSecond);
}

Skeleton* addLogo(Node& holder, std::string_view clip) {
    const Value config = Value::map({{"down_type_enum", DOWNLOAD_TYPE::SYSTEM},
                                     {"down_key", "crazy_click"},
                                     {"default", Value::map({{"path", "spines/logo/spine"}})}});
    Own<Skeleton> logo = LanguageController::getInstance().createLanguageSpineByConfig(config);
    if (!logo) return nullptr;
    logo->play(clip, true);
    return holder.addChild(std::move(logo));
}

void playSound(std::string_view name) { playMusic(name, "crazy_click/sounds/"); }

// The node is visible at scale 0 during the delay, so it already counts as shown before it can be
// seen.
void popIn(Node& node, float delay) {
    node.setVisible(true);
    node.setScale(0);
    node.run(action::sequence(action::wait(delay), anim::createAnimPop(1.f)));
}

void shrinkAway(Node& node, std::function<void()> then) {
    node.run(action::sequence(action::scaleTo(0.2f, 0), action::hide(), action::call([then = std::move(then)] {
                                  // `then` may be empty, and calling an empty std::function
                                  // throws.
                                  if (then) then();
                              })));
}

void dim(Node& mask) {
    mask.setVisible(true);
    // Starting from clear makes the fade work again after an earlier dim.
    mask.setOpacity(0);
    mask.run(action::fadeTo(0.2f, kMaskOpacity));
}

void undim(Node& mask, float seconds) { mask.run(action::sequence(action::fadeOut(seconds), action::hide())); }

Action after(float seconds, std::function<void()> call) {
    return action::sequence(action::wait(seconds), action::call(std::move(call)));
}

void showTotal(Label& label, double number, float width) {
    cleanLabelNumRoll(&label);
    ctorUIComponent<LabelNumRoll>(&label).nrInit(std::floor(number), 25, wholeNumber);
    label.setText(wholeNumber(number));
    shrinkLabel(&label, width, 1);
}

void rollTotal(Label& label, double to, float seconds, float width) {
    const std::string shown = label.text();
    // The final number is put in just long enough to fit the label to it, then the old text
    // returns for the roll to start from. Rolling from 900 to 12000 thus doesn't outgrow the width
    // on the way.
    label.setText(wholeNumber(to));
    shrinkLabel(&label, width, 1);
    label.setText(shown);
    ctorUIComponent<LabelNumRoll>(&label).nrStartRoll({}, std::floor(to), seconds);
}

}
