/*
 * Explains the booster on a strip of pages that slides behind a panel, with a marker, two arrows
 * and one Spine animation at a time. loadControls lines up the pages and jumps to the one asked
 * for; an arrow goes through turnBy to updatePage, which slides the strip and has playPage swap
 * the animation. The page number counts from 1 and is kept within the table of pages, so rows and
 * page nodes are found at that number less 1. After closing, the art is unloaded on devices with
 * little memory.
 */
#include "src/Hosts/Store/SpinupInfoDialog.h"

#include "engine/platform/Device.h"
#include "engine/scene/Action.h"
#include "src/Common/DownloadTypes.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/ReplyFields.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/LittleGame.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libSpine.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

// What differs from page to page: where the marker stands, and which animation plays once and
// which then loops, for landscape and for upright screens.
struct SpinupPage {
    float markerX;
    const char *first, *loop, *firstUpright, *loopUpright;
};
constexpr SpinupPage kSpinupPages[] = {{-78, "animation1_1", "animation1_2", "animation2_1", "animation2_2"},
                                       {-40, "animation1", "animation1", "animation2", "animation2"},
                                       {-2, "animation1", "animation2", "animation3", "animation4"},
                                       {37, "animation1", "animation2", "animation3", "animation4"},
                                       {73, "animation1_1", "animation1_2", "animation2_1", "animation2_2"}};
// The table sets the number of pages. The layout needs a page node for each row, because playPage
// looks them up with at(), which throws when one is absent.
constexpr int kSpinupPageCount = std::ssize(kSpinupPages);

struct SpinupRatio {
    const char *normal, *super;
};
constexpr SpinupRatio kSpinupRatios[] = {{"2X", "3X"}, {"2.5X", "4X"}, {"3X", "5X"}};

struct PlayAgainScale {
    std::string_view language;  // empty: all others
    float landscape, upright;
};
constexpr PlayAgainScale kPlayAgainScales[] = {
    {LANGUAGE::ENGLISH, 1, 0.8f}, {LANGUAGE::CHINESE, 1, 0.76f}, {LANGUAGE::GERMAN, 0.8f, 0.55f}, {"", 0.7f, 0.57f}};

// The first fitting row wins. The row for all other languages must stay last: further up it would
// hide those below it, and without it the search could end past the table, which is not checked
// here.
float playAgainScale(bool isUpright) {
    const std::string& language = LanguageController::getInstance().getLanguageKey();
    const auto* row = std::ranges::find_if(kPlayAgainScales, [&](const PlayAgainScale& each) {
        return each.language.empty() || each.language == language;
    });
    return isUpright ? row->upright : row->landscape;
}

/// In the player's language.
void showSpinupImage(Node& sprite, const std::string& name) {
    LanguageController& languages = LanguageController::getInstance();
    const Value row =
        Value::map({{"path", "textures/spinup_info/" + name + ".png"}, {"plist", "textures/spinup_info.plist"}});
    languages._updateLanguageUI(sprite, languages.getLanguageKey(), row, {DOWNLOAD_TYPE::SYSTEM, "store_plus", {}});
}

// The sprite starts with a common picture that showSpinupImage then replaces. A skeleton without
// this slot is left as it is.
void putSpinupImage(Skeleton& skeleton, const char* slot, const std::string& name, float scale = 1) {
    if (Node* holder = libSpine::getNodeForSlot(&skeleton, slot))
        showSpinupImage(*libUI::createSprite(*holder, "commonpics/kong.png", {.scale = scale}), name);
}

void releaseSpinupArt() {
    constexpr uint64_t kLittleMemory = 3'000'000'000;
    if (app().device().totalMemory() > kLittleMemory) return;
    // The pictures come in the player's language, so the folder with the language's suffix is
    // unloaded along with the common one.
    const std::string suffix = LanguageController::getInstance().getActivityLanguageResSuffix();
    unloadRes({}, {"store_plus/textures/spinup_info", "store_plus" + suffix + "/textures/spinup_info"});
}

}

// A page of 9 becomes 5, and one below 1 becomes 1. Whether the super ratios apply is settled
// here, once for the dialog's life, and takes both the activity's part and the server's flag.
SpinupInfoDialog::SpinupInfoDialog(const Value& data)
    : CreatorNode("store_plus/ui/spinup_info"),
      _level(data["level"]),
      _page(std::clamp(smallNumber(data["page"]), 1, kSpinupPageCount)),
      _isSuper(ActivityCenterControl::getInstance().canShowPart("spinup", "spinup_special") &&
               StoreControl::getInstance().isSpinupSuper()) {
    showDelay = 0.5;
}

void SpinupInfoDialog::loadControls() {
    onTap("root.btn_left", [this] { turnBy(-1); });
    onTap("root.btn_right", [this] { turnBy(1); });
    const float width = at("root.panel").size().width;
    for (const auto& page : at("root.panel.node").children()) {
        // The pages found so far give the offset, so the position is set before the page is added:
        // with a width of 600 they stand at 0, 600, 1200 and so on.
        page->setPosition({width * static_cast<float>(_pages.size()), 0});
        _pages.emplace_back(page.get());
    }
    showLevel();
    // Zero seconds: the dialog opens on its page without sliding there.
    updatePage(0);
}

void SpinupInfoDialog::onClose() {
    playMusic("click_close");
    hide();
}

// The callback is tied to the scene and not to this dialog, which is on its way out;
// releaseSpinupArt needs nothing from it.
void SpinupInfoDialog::leaveScene() { closeDialog(this, popExitWin, {.callback = {scene(), releaseSpinupArt}}); }

void SpinupInfoDialog::showLevel() {
    if (!_level) return;
    at<Label>("root.info.level").setText(_level.asText());
    const int64_t level = _level.asInt();
    // Level 2 reads "2.5X", or "4X" when super. A level outside the table, such as 0 or 4, is
    // still shown, but the ratio's label keeps its text.
    if (level < 1 || level > std::ssize(kSpinupRatios)) return;
    const SpinupRatio& ratio = kSpinupRatios[level - 1];
    at<Label>("root.info.ratio").setText(_isSuper ? ratio.super : ratio.normal);
}

void SpinupInfoDialog::turnBy(int pages) {
    playMusic("click");
    const int page = std::clamp(_page + pages, 1, kSpinupPageCount);
    // std::exchange stores the new page and returns the old one. At either end the clamp yields
    // the same page, so there is a click but no slide.
    if (std::exchange(_page, page) != page) updatePage(0.2f);
}

void SpinupInfoDialog::updatePage(float seconds) {
    Node& marker = at("root.num_node");
    marker.setPosition({kSpinupPages[_page - 1].markerX, marker.position().y});
    at("root.info").setVisible(_page == 1);
    at("root.info_super").setVisible(_page == kSpinupPageCount);
    enableArrows(false);
    // A slide of 0.2 seconds starts the animation after 0.1, shortly before the page arrives. The
    // maximum keeps the wait from going below 0 when there is no slide.
    playPage(std::max(0.f, seconds - 0.1f));

    // The arrows come back when the strip has arrived: page 1 has none to the left and the last
    // page none to the right.
    const auto arrive = [this] {
        at("root.btn_left").setVisible(_page > 1);
        at("root.btn_right").setVisible(_page < kSpinupPageCount);
        enableArrows(true);
    };
    const Size page = at("root.panel").size();
    // Brings the current page to the panel's middle. With a width of 600, page 3 stands at 1200 on
    // the strip, and the strip goes to 300 - 1200 = -900.
    const Vec2 place{page.width / 2 - static_cast<float>(_page - 1) * page.width, page.height / 2};
    Node& strip = at("root.panel.node");
    strip.stopActions();
    strip.run(action::sequence(action::moveTo(seconds, place), action::call(arrive)));
}

void SpinupInfoDialog::enableArrows(bool enabled) {
    for (const char* arrow : {"root.btn_left", "root.btn_right"})
        ctorUIComponent<CommonButton>(&at(arrow)).setTouchEnableWithoutGray(enabled);
}

void SpinupInfoDialog::playPage(float delay) {
    Node& current = *_pages.at(static_cast<size_t>(_page - 1)).get();
    // Stopping the actions also drops a wait that is still running, so a page that was turned away
    // from cannot get its skeleton late. That is why addSkeleton may rely on the current page
    // number when the wait ends.
    for (const NodeHandle& page : _pages) {
        page->stopActions();
        page->setVisible(page.get() == &current);
        nodeAt(*page.get(), "spine").removeAllChildren();
    }
    current.run(action::sequence(action::wait(delay), action::call([this, &current] { addSkeleton(current); })));
}

void SpinupInfoDialog::addSkeleton(Node& page) {
    const SpinupPage& row = kSpinupPages[_page - 1];
    // The spine files are named after the page number, from 1. The first animation plays once, the
    // second repeats.
    Skeleton* skeleton = loadLanguageSpineToNode(
        &nodeAt(page, "spine"), "store_plus", "spines/spinup_info/" + std::to_string(_page),
        {{isPortrait ? row.firstUpright : row.first}, {isPortrait ? row.loopUpright : row.loop, true}});
    if (!skeleton) return;
    if (_page == 1) {
        putSpinupImage(*skeleton, "label2", "rule1/extra_img01");
        putSpinupImage(*skeleton, "label4", "rule1/pan");
    } else if (_page == 2) {
        cycleLevels(page, *skeleton);
    } else if (_page == 4) {
        putSpinupImage(*skeleton, "label1", "rule4/htp_img06", playAgainScale(isPortrait));
    }
}

void SpinupInfoDialog::cycleLevels(Node& page, Skeleton& skeleton) {
    struct Shown {
        int level;
        float frames;  // at 30 a second
    };
    // The four steps take 300 frames, or 10 seconds. Level 1 is split over the seam, 87 frames at
    // the end and 13 at the start, so each level is seen for 100 frames in a row once the cycle
    // runs.
    constexpr Shown kCycle[] = {{1, 13}, {2, 100}, {3, 100}, {1, 87}};
    Node& sprite = nodeAt(page, "sp_2");
    const auto show = [&sprite](int level) { showSpinupImage(sprite, "rule2/level" + std::to_string(level)); };
    show(1);
    std::vector<Action> steps;
    for (const Shown& each : kCycle) {
        // The level and the function are copied, because the actions run long after this method
        // has returned.
        steps.push_back(action::call([show, level = each.level] { show(level); }));
        steps.push_back(action::wait(each.frames / 30));
    }
    // The cycle runs on the skeleton rather than on the sprite, so it ends when playPage removes
    // the skeleton.
    skeleton.run(action::forever(action::sequence(std::move(steps))));
}

}
