/*
 * Covers a slot while its package loads, showing the slot's card, a random piece of advice and a
 * progress bar. The constructor builds the layout, catches touches and keys, and registers
 * update() to run with the passing seconds. update() swaps the card for the package's own picture
 * once that file exists, moves the bar after the download ratio and reports to the theme control's
 * entry when the bar is full. Until startProcessUpAction() sets _runs the ratio counts as zero, so
 * the bar waits at its start.
 */
#include "src/Hosts/Theme/View/LoadingView.h"

#include "engine/App.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "engine/scene/Input.h"
#include "engine/storage/Files.h"
#include "src/Common/FadeAway.h"
#include "src/Common/Music.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/ThemeScene.h"
#include "src/Model/Themes.h"
#include "src/UI/Adapt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

#include <algorithm>

namespace ravo {

namespace {

constexpr double kSpeed = 110;  // percent a second, at most
constexpr float kStays = 0.25f, kFade = 0.35f;
constexpr int kAdvices = 5;
constexpr Size kLoadingDesign{960, 680};  // what has to be seen of it, however the window is held

}

LoadingView::LoadingView(Theme& theme) : _theme(&theme) {
    setName("loading");
    if (Node* layout = libUI::createCreatorNode(*this, "slot/ui/loading")) layout->setNoStep(true);
    // The slot's card, until there is more.
    const ThemeRow& row = themeRow(theme.themeid);
    if (auto* picture = item<Sprite>("root.picture")) picture->setImage(row.picture());
    ctorUIComponent<LanguageLabel>(item("root.label_name"))
        .setOriginMaxWidth(266)
        .setStringConfig({.string_base = row.name});
    if (Node* light = item("root.light")) light->run(action::forever(action::rotateBy(20, 360)));
    ctorUIComponent<Scale9ProgressBar>(item("root.process.bar")).setTopSpine(item("root.process.light"));
    addTouchEvent(item("btn_back"), ThemeScene::leave);
    // Nobody plays what he does not see yet.
    addTouchListener(*this, {.began = [](const Touch&) { return true; }});
    // Keys stop here as well, so none reaches what lies behind. Back goes through the button's own
    // tap and so takes the same way as a touch.
    addKeyListener(*this, [this](Key key) {
        if (auto* back = item<Button>("btn_back"); back && key == Key::Back) back->tap();
        return true;
    });
    onWindowChanged(*this, [this] { place(); });
    setUpdate([this](double seconds) { update(seconds); });
    place();
    showAdvice();
    playMusic("09_game_loading");
    // Fills in the bar and the label before the first frame. With zero seconds the bar cannot
    // move, so it starts at 0%.
    update(0);
}

void LoadingView::place() {
    const Size window = app().view().size();
    setPosition(window.center());
    // The background is fitted to the window by itself, while the rest hangs on root and is scaled
    // as one piece.
    adaptBackground(item("bg"));
    if (Node* root = item("root")) root->setScale(scaleToFit(kLoadingDesign, window));
}

void LoadingView::showAdvice() {
    const int piece = static_cast<int>(app().random().whole(1, kAdvices));
    ctorUIComponent<LanguageLabel>(item("root.advice"))
        .setOriginMaxWidth(900)
        .setStringConfig({"SLOT.advice", {piece}});
}

void LoadingView::showPicture() {
    // Asked again on each update, because the file may arrive with the package while this view is
    // already up. A picture that fails to load leaves _hasPicture false, and the next update tries
    // again.
    if (_hasPicture || !_theme || !app().files().exists(_theme->package().getPic("nopack/loading.png"))) return;
    auto* picture = item<Sprite>("root.picture");
    _hasPicture = picture && picture->setImage(_theme->package().getPic("nopack/loading.png"));
    if (!_hasPicture) return;
    for (const char* ofCard : {"root.frame", "root.label_name"}) libUI::setNodeVisible(item(ofCard), false);
    picture->setScale(1);
    libUI::runScaleAppearAction(picture);
}

void LoadingView::update(double seconds) {
    showPicture();
    const double ratio = _runs && _theme ? _theme->package().getDownloadResourcesRatio() * 100 : 0;
    // The bar neither falls back nor jumps: the lower bound is what it shows already, the upper
    // one what kSpeed allows. A frame of 0.02 s adds 2.2 percent at most, so even a package that
    // is already there takes about 0.9 s to fill it.
    _shown = std::clamp(ratio, _shown, _shown + kSpeed * seconds);
    ctorUIComponent<Scale9ProgressBar>(item("root.process.bar")).setPercentage(static_cast<float>(_shown));
    // Rounded down first, since the format alone would turn 99.6 into 100% before the loading is
    // done.
    if (auto* label = item<Label>("root.process.percent")) label->setText(fmt::format("{:.0f}%", std::floor(_shown)));
    // The exchange is reached only with a full bar, and lets just the first such update through to
    // the report.
    if (_shown < 100 || std::exchange(_finished, true)) return;
    if (_theme && _theme->ctl) _theme->ctl->entry().setLoadingFinish();
}

double LoadingView::getEndTime() const { return kStays; }

void LoadingView::hideOnTime(double delay) { fadeAway(*this, kFade, static_cast<float>(delay)); }

void LoadingView::setBackLobbyBtnState(bool enabled, bool hidden) {
    auto* back = item<Button>("btn_back");
    if (!back) return;
    back->setEnabled(enabled);
    back->setVisible(!hidden);
}

}
