/*
 * Runs the loading screen: a bar that follows the login and the downloads, changing advice, and
 * the choice of an account at the end. Others set how far the loading is; update moves the bar
 * towards it each frame and calls arrived once it has caught up. The first arrival may stop for
 * the buttons, and while they ask, `_asks` holds back both the advice and any further arrival. A
 * tap on guest or play clears it, and the registered call then runs again and again until exit
 * ends it.
 */
#include "src/Hosts/Login/View/LoginView.h"

#include "engine/platform/Device.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Input.h"
#include "engine/storage/Settings.h"
#include "src/Common/GameScene.h"
#include "src/Common/HttpRequest.h"
#include "src/Common/Native.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/UI/Adapt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

#include <algorithm>

namespace ravo {

namespace {

constexpr double kSpeed = 80;  // percent a second, at most
constexpr double kEnd = 98;    // from here on the lobby may open
constexpr double kAdviceTime = 5;
constexpr int kAdvices = 6;
constexpr Size kDesign{960, 640};     // all but the picture, with three buttons
constexpr float kBetweenCoins = 580;  // the heaps on both sides leave so much for a text

LoginControl& control() { return LoginControl::getInstance(); }

// One sign-in button: its name in the layout, the platform it logs in to, the handler for the
// click and whether this build has it. A new platform needs a row in the table below and a button
// of that name in the layout.
struct SignInButton {
    const char* name;
    ACCOUNT_PLATFORM platform;
    void (LoginChoice::*click)();
    bool (*isOffered)();  ///< by this build
};
constexpr SignInButton kSignIns[] = {
    {"btn_fb", ACCOUNT_PLATFORM::FACEBOOK, &LoginChoice::onFacebookClick, [] { return true; }},
    {"btn_google", ACCOUNT_PLATFORM::GOOGLE, &LoginChoice::onGoogleClick, isGoogle},
    {"btn_apple", ACCOUNT_PLATFORM::APPLE, &LoginChoice::onAppleClick, isIOS},
    {"btn_huawei", ACCOUNT_PLATFORM::HUAWEI, &LoginChoice::onHuaiweiClick, isHuawei}};

}

LoginView::LoginView() {
    setName("LoginView");
    if (Node* layout = libUI::createCreatorNode(*this, "lobby/ui/login_view")) layout->setNoStep(true);
    // The picture of a campaign, when one was sent and is there.
    HttpRequest::getInstance();  // from here on its files are found
    const std::string picture = app().settings().text("login_loading_image");
    // The logo goes only when the campaign's picture was really set. If no name is stored or the
    // image can't be set, the layout keeps its own picture and the logo.
    if (auto* bg = item<Sprite>("bg"); bg && !picture.empty() && bg->setImage(hash(picture)))
        libUI::setNodeVisible(item("logo"), false);
    onWindowChanged(*this, [this] { place(); });

    ctorUIComponent<Scale9ProgressBar>(item("process.bar")).setTopSpine(item("process.light"));
    if (Node* buttons = item("buttons")) buttons->setVisible(false);
    for (const SignInButton& each : kSignIns)
        bind(each.name, [this, &each] {
            (control().choice().*each.click)();
            // This shows the bar again but leaves `_asks` set, so nothing goes on to the lobby
            // while the platform's answer is open. A failure can then bring the buttons back.
            showProgressView();
            control().accounts().loginPlatform(each.platform);
        });
    bind("btn_guest", [this] {
        control().choice().onGuestClick();
        enter();
    });
    bind("btn_play", [this] {
        control().choice().onNewUserClick();
        enter();
    });
    for (const std::string_view failed :
         {EVENTNAMES::ACCOUNT_PLATFORM::LOGIN_FAILED, EVENTNAMES::ACCOUNT_PLATFORM::CONNECT_FAILED})
        EventCenter::getInstance().registerObjectEvent(
            failed,
            [this] {
                // Failures matter only while the player is choosing. One that comes during plain
                // loading must not open the buttons.
                if (!_asks) return;
                showBtnView();
                showText("LOGIN.sign_in_failed");
            },
            this);
    setUpdate([this](double seconds) { update(seconds); });
    playLabelAction();
    // Draws the bar at 0% before the first frame. The advice was started just before, so its
    // countdown is full and it isn't started twice.
    update(0);
}

void LoginView::place() {
    const Size window = app().view().size();
    setPosition(window.center());
    // The content shrinks for a small window but never grows: 480 by 320 gives half size, while
    // 1920 by 1280 stays at 1.
    setScale(std::min(1.f, scaleToFit(kDesign, window)));
    adaptBackground(item("bg"));
}

void LoginView::bind(std::string_view button, std::function<void()> tap) {
    Node* node = item("buttons." + std::string(button));
    ctorUIComponent<CommonButton>(node).languageLabel({.languageConfig = {"LOGIN." + std::string(button)}});
    addTouchEvent(node, std::move(tap));
}

// ---- The bar ----

/// It never goes back: a login that begins again has less to do than it seems.
void LoginView::update(double seconds) {
    // The goal is the larger of the login's progress and the download's, and a frame may add at
    // most its share of the speed. With 20 shown, a goal of 50 and a frame of 0.1 seconds, the bar
    // goes to 28; with a goal of 10 it stays at 20.
    _shown = std::clamp(std::max(_percent, _arrived), _shown, _shown + kSpeed * seconds);
    ctorUIComponent<Scale9ProgressBar>(item("process.bar")).setPercentage(static_cast<float>(_shown));
    if (auto* label = item<Label>("process.percent")) label->setText(fmt::format("{:.0f}%", _shown));
    if (_exited) return;
    if (!_asks && (_nextAdvice -= seconds) <= 0) playLabelAction();
    // The bytes alone never get this far, as they move the bar but not `_percent`. The login must
    // report more than 98 and the bar must have caught up. The countdown starts at 0, so the first
    // arrival comes at once.
    if (_percent > kEnd && _shown >= _percent && !_asks && (_nextCall -= seconds) <= 0) arrived();
}

void LoginView::arrived() {
    constexpr double kAgain = 0.5;
    _nextCall = kAgain;
    // Only the first arrival reports the end of loading and may ask for an account. If it asks, it
    // returns without the call; the arrivals after the choice skip this block and go straight to
    // it.
    if (!std::exchange(_loadEnd, true)) {
        control().loading().onLoadEnd(_totalBytes);
        if (control().choice().needShowLoginChoice()) {
            control().choice().resetLastLogin();
            return control().loading().showLoginBtnView();
        }
    }
    if (_call) _call();
}

void LoginView::updateDownloadingPercent(double share) {
    showText("LOGIN.downloading");
    if (auto* label = item<Label>("process.percent")) label->setText(fmt::format("{:.0f}%", share * 100));
}

void LoginView::showBytes(int64_t received, int64_t total) {
    const auto megabytes = [](int64_t bytes) { return fmt::format("{:.1f}", static_cast<double>(bytes) / 1e6); };
    Node* label = item("process.bytes");
    libUI::setNodeVisible(label, received < total);
    // This also keeps a total of 0 out of the division below. The bar's share stays where the last
    // unfinished report left it.
    if (received >= total) return;
    ctorUIComponent<LanguageLabel>(label).setStringConfig(
        {"LOGIN.bytes", {megabytes(received), megabytes(total), megabytes(total - received)}});
    // The download fills the bar up to 98 at most: 25 of 100 million bytes shows 25.0, 100.0 and
    // 75.0 megabytes and moves the goal to 24.5.
    _arrived = kEnd * static_cast<double>(received) / static_cast<double>(total);
}

void LoginView::showText(std::string_view key, int piece) {
    LanguageText text{std::string(key)};
    // A piece of 0 means a text without a number, which is why the advice is counted from 1.
    if (piece) text.string_value.push_back(piece);
    ctorUIComponent<LanguageLabel>(item("advice")).setOriginMaxWidth(kBetweenCoins).setStringConfig(std::move(text));
}

void LoginView::playLabelAction() {
    _nextAdvice = kAdviceTime;
    // The numbers run from 1 to 6 and begin again: the counter's 0 gives 1, its 5 gives 6 and its
    // 6 gives 1.
    showText("LOGIN.advice", _advice++ % kAdvices + 1);
    if (Node* label = item("advice")) {
        label->setOpacity(0);
        label->run(action::fadeIn(0.4f), 1);
    }
}

// ---- The choice ----

void LoginView::showBtnView() {
    _asks = true;
    Node* buttons = item("buttons");
    // Without buttons in the layout nobody could answer, so the login goes on as if the player had
    // chosen.
    if (!buttons) return enter();
    std::vector<Node*> shown;
    // Hides what isn't offered and collects the rest, so the row below is spaced by the visible
    // buttons alone.
    const auto offer = [&](const char* name, bool isOffered) {
        Node* button = buttons->childByName(name);
        libUI::setNodeVisible(button, isOffered);
        if (button && isOffered) shown.push_back(button);
    };
    const bool letsPlay = control().choice().getBtnViewType() == LoginChoice::Choice::LetsPlay;
    const bool canSignIn = app().device().services().signIn->isAvailable();
    // A player who is only to start sees the play button alone. Otherwise there is the guest
    // button, plus the sign-ins this build has, if the device can sign in at all.
    for (const SignInButton& each : kSignIns) offer(each.name, !letsPlay && canSignIn && each.isOffered());
    offer("btn_guest", !letsPlay);
    offer("btn_play", letsPlay);
    libUI::adaptForElementList(shown, {.maxWidth = kDesign.width, .gap = 24, .ownScales = true});
    buttons->setVisible(true);
    buttons->setOpacity(0);
    buttons->run(action::fadeIn(0.3f));
    libUI::setNodeVisible(item("process"), false);
    showText(canSignIn ? "LOGIN.choose" : "");  // nothing loads meanwhile: no advice
    control().choice().onShowUserLoginButton();
}

void LoginView::showProgressView() {
    libUI::setNodeVisible(item("buttons"), false);
    libUI::setNodeVisible(item("process"), true);
}

void LoginView::enter() {
    // Clearing this lets update reach arrived again, which now makes the registered call.
    _asks = false;
    showProgressView();
    playLabelAction();
    control().choice().rejectFacebookLogin();
}

void LoginView::exit() {
    // The bar may still be drawn after this, but update stops before the advice and the call.
    // Dropping the call also frees whatever it had captured.
    _exited = true;
    _asks = false;
    _call = nullptr;
}

LoginView* enterLoginScene() {
    GameScene* scene = enterScene(std::make_unique<GameScene>("LoginScene"));
    addKeyListener(*scene, [](Key key) {
        if (key == Key::Back) app().quit();
        return key == Key::Back;
    });
    // The scene's layer owns the view; the pointer returned is valid only as long as that scene.
    LoginView* view = scene->layer().addChild(std::make_unique<LoginView>());
    view->place();
    return view;
}

}
