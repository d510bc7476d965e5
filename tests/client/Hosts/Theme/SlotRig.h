/*
 * Runs the real ThemeControl against a slot, a footer and a server that the test commands. The
 * controller calls hooks on TestTheme and TestFooter, which write them into one shared Notes list,
 * so a test can check what was called and in which order. Hooks go on at once unless the test
 * holds them; then their continuation is kept until the test calls it. SlotRig logs in, enters a
 * scene with these nodes and builds the controller; open() must follow before spins are answered.
 * Requests leave a timestamp that reply() sends back with the answer.
 */
#pragma once
// A slot that only notes what it is told, with its controller, on a server in the test's hands.

#include "engine/base/Steps.h"
#include "engine/scene/Input.h"
#include "src/Absent/VideRudiController.h"
#include "src/Common/GameScene.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/ThemeLoadingView.h"
#include "tests/client/Model/PlayerFixture.h"
#include "tests/client/Network/TestServer.h"

namespace ravo {

struct Notes : std::vector<std::string> {
    void operator()(std::string what) { push_back(std::move(what)); }
    // Hands out the notes so far and leaves the list empty, so the next check sees just what came
    // later. The cast lets exchange work on the plain vector, which is also what is returned.
    std::vector<std::string> take() { return std::exchange(static_cast<std::vector<std::string>&>(*this), {}); }
};

/// Does as little as a slot may. A hook that `holds` names keeps its `next` in `kept` until the test calls it.
struct TestTheme : Theme, ThemePackage {
    explicit TestTheme(Notes& notes) : said(notes) {}
    // Belongs to the rig and is shared with the footer, so notes of both stand in one order.
    Notes& said;
    std::set<std::string> holds;
    std::map<std::string, Once<>> kept;
    // Notes the hook first, held or not. Holding the same hook twice replaces the continuation
    // kept before, so the test has to call the first one in time. With holds = {"stopBoard"} the
    // reels seem to turn until kept["stopBoard"]() is called.
    void turn(const std::string& hook, Once<> next) {
        said(hook);
        if (holds.contains(hook))
            kept[hook] = std::move(next);
        else
            next();
    }

    void onInitConfig() override {
        themeid = themeResourceId = 102;
        baseBet = 50;
    }
    Resources resources = Resources::Present;
    // Answers at once with whatever `resources` says at that moment; a test sets it beforehand to
    // try another outcome.
    void downloadThemeRes(Once<Resources> done) override { done(resources); }
    void preLoadResAsync(Once<bool> done) override {
        // turn() handles continuations without an argument, so the `true` is bound in here. A held
        // preload therefore reports success when the test lets it go.
        turn("preLoadResAsync", Once<>([done = std::move(done)] { done(true); }));
    }
    // The slot is its own package, so both interfaces note into the same list.
    ThemePackage& package() override { return *this; }
    struct View : ThemeLoadingView {
        void startProcessUpAction() override {}
        double getEndTime() const override { return 0.5; }
        // Ignores the time and removes the view at once.
        void hideOnTime(double) override { removeFromParent(); }
    };
    Own<ThemeLoadingView> getThemeLoaddinView() override { return std::make_unique<View>(); }
    double getDownloadResourcesRatio() const override { return 1; }
    void onEnter() override { said("onEnter"); }
    void adjustTheme(const Value&) override {}
    void onEnterTheme(Once<> next) override { turn("onEnterTheme", std::move(next)); }
    void playEnterThemeThings(bool firstToday) override { said(firstToday ? "dialogs of a new day" : "dialogs"); }
    void onExit() override { said("onExit"); }
    std::string getPic(std::string_view path) const override { return std::string(path); }
    // Unlike the hooks this does wait: the call comes from steps on the slot after the given
    // seconds, so the test has to play that long.
    void laterCallBack(double seconds, Once<> call) override {
        steps(this).wait(seconds).then([call = std::move(call)] { call(); });
    }
    void lockLobbyBtn() override { lobbyLocked = true; }
    void unlockLobbyBtn() override { lobbyLocked = false; }
    bool lobbyLocked = false;

    void spinBoard(bool respin) override { said(respin ? "respin" : "spinBoard"); }
    // Not noted, just remembered: `waits` tells whether the controller is timing a request.
    void startCalculateRequestTime(bool on) override { waits = on; }
    bool waits = false;
    void stopControl(const Value&, Once<> stop) override { turn("stopControl", std::move(stop)); }
    // The last argument is ignored: the board has stopped as soon as the hook goes on, so a spin
    // takes no time for the reels.
    void stopBoard(const Value&, Once<> stopped, double) override { turn("stopBoard", std::move(stopped)); }
    void fastStopBoard() override { said("fastStopBoard"); }

    void onThemeInfo(Value&, Once<> next) override { turn("onThemeInfo", std::move(next)); }
    void onJackpotWin(Value&, Once<> next) override { turn("onJackpotWin", std::move(next)); }
    void beforeWinShow(Value&, Once<> next) override { turn("beforeWinShow", std::move(next)); }
    void enterSpinWheel(Value&, const Value&, Once<> next) override { turn("enterSpinWheel", std::move(next)); }
    void enterPickGame(Value&, const Value&, Once<> next, bool) override { turn("enterPickGame", std::move(next)); }
    // Lets a test play a respin. It gets `next` by reference and may take it over; its return
    // value goes to the controller. While it is empty, theme_respin() answers false.
    std::function<bool(Value& result, Once<>& next)> respinStep;
    bool theme_respin(Value& result, Once<>& next) override { return respinStep && respinStep(result, next); }
    bool compensates = false;
    bool hasBetCompensateDialog() const override { return compensates; }
    // Noted and held as "compensation", not under the name of the method.
    void playBetCompensateDialog(Value&, Once<> next) override { turn("compensation", std::move(next)); }
    std::function<bool(const Value& reply)> videoGame;
    bool playADSendFeatureTheme(const Value& reply) override { return videoGame && videoGame(reply); }

    // The comma notes the call and then returns 0.
    double drawWaysThemeAnimate(const Value&, const Value&, const Value&) override { return said("drawWays"), 0; }
    double drawLinesThemeAnimate(const std::vector<WinLine>&, const Value&, const Value&) override {
        return said("drawLines"), 0;
    }
    void stopDrawAnimate() override {}
    void clearAnimate() override {}

    // The last dialog of each kind, kept as it was handed over. None goes on by itself: the test
    // has to use what is in it.
    FreeSpinDialog start, more;
    CollectDialog collect;
    void playStartFreeSpinDialog(FreeSpinDialog dialog) override { said("start dialog"), start = std::move(dialog); }
    void playMoreFreeSpinDialog(FreeSpinDialog dialog) override { said("more dialog"), more = std::move(dialog); }
    void playCollectFreeSpinDialog(CollectDialog dialog) override {
        said("collect dialog"), collect = std::move(dialog);
    }
    void enterFreeSpin(bool) override { said("enterFreeSpin"); }
    void showFreeSpinNode(int, int, bool) override {}
    void updatedFreeSpinCount(int left, int total) override { said(fmt::format("free {}/{}", left, total)); }
    void hideFreeSpinNode() override {}
    // The answer for free spins: three columns of 1, 2, 3 unless the test puts another board here.
    std::vector<Symbols> board{{1, 2, 3}, {1, 2, 3}, {1, 2, 3}};
    std::vector<Symbols> getItemListForFreeSpin() override { return board; }
    Value boardRet = Value::map();
    Value getFreeRetForFreeSpin() override { return boardRet; }
    void saveBonusCheckData(const Value&) override {}
    void cleanBonusSaveData() override {}

    void overBuySpecialItem(const Value&) override { said("map item"); }
    void getThemeSelectSpecial(const Value&) override { said("selection"); }
    void showThemeTourInfo(const Value&) override { said("tournament"); }

    Symbols getFrames(int) override { return {1, 2, 3}; }
    // A fixed index in place of a random one keeps runs repeatable.
    int getReelRandomIndex(int, const Symbols&, bool) override { return 1; }
    void updateCellSprite(ReelCell& cell, int symbol, int, bool, bool) override { cell.symbol = symbol; }

    ThemeSounds silence;
    ThemeSounds& sounds() override { return silence; }
};

/// A board that is there, with no reels on it.
struct NoReels : ReelBoard {
    int columns() const override { return 0; }
    int rows(int) const override { return 0; }
    ReelCell* getRetCell(int, int) const override { return nullptr; }
    std::vector<ReelCell*> cells(int) const override { return {}; }
};

/// Rolls at once, unless it `holds` the end.
struct TestFooter : ThemeFooter {
    explicit TestFooter(Notes& notes) : said(notes) {}
    Notes& said;
    bool holds = false;
    // The end of the last count while `holds` is set; the test calls it to let the win finish.
    Once<> rolled;
    double meter = 0;
    bool spinDisabled = false, othersEnabled = true, turbo = false, inAuto = false, inFree = false;

    void onSpinStart() override {}
    void onFastStop() override { said("footer fast"); }
    void onAllReelStop() override {}
    void onFinishSpin() override { said("footer finish"); }
    void onRespinStart() override {}
    void onRespinFastStop() override {}
    void onRespinOver() override {}
    void setWinCoinsEffect(const Win& win, Once<> onEnd) override {
        said(fmt::format("roll {}+{}", win.start, win.coins));
        // The meter is at its final value at once, even when the end is held. A start of 100 and a
        // win of 400 note "roll 100+400" and leave 500.
        meter = win.start + win.coins;
        if (holds)
            rolled = std::move(onEnd);
        else
            onEnd();
    }
    void setWinCoins(double coins) override { meter = coins; }
    void setLabelDescription(std::string_view) override {}
    void setStopBtn() override { said("stop button"); }
    void setSpinButtonState(bool disabled) override { spinDisabled = disabled; }
    void enableOtherBtns(bool enable) override { othersEnabled = enable; }
    void showSpinNodeClickSpine(bool) override {}
    void playSpinChargeSpine() override { said("charge"); }
    void hideSpinChargeSpine() override {}
    void enableAuto(bool on) override { inAuto = on; }
    // No count is noted as "auto -1", which keeps it apart from "auto 0".
    void setAutoplayRemaining(std::optional<int> count) override { said(fmt::format("auto {}", count.value_or(-1))); }
    void setAutoplayCount(int count) override { said(fmt::format("series {}", count)); }
    bool canToAutoSpin() const override { return true; }
    void displayAutoplayInterface(bool show) override { said(show ? "chooser" : "no chooser"); }
    bool getTurboStatus() const override { return turbo; }
    bool checkInAutoSpin() const override { return inAuto; }
    bool checkInFreeSpin() const override { return inFree; }
    // The footer itself remembers free spins, since checkInFreeSpin() has to answer from it later.
    void enterFreeSpin() override { inFree = true; }
    void exitFreeSpin() override { inFree = false; }
    void enterCollectFreeSpin() override { said("collect look"); }
    void onEnterFreeSpinDialog() override {}
    void setBetInfo(double bet, double, bool) override { said(fmt::format("bet {}", bet)); }
    void setMaxBetState(bool) override {}
    void setMaxBetBtnEnable(bool, bool) override {}
    void setSubAndAddBetBtnEnable(bool, bool) override {}
};

// For tests in which the gold spins are on: it says yes both to being in the theme and to having a
// token.
struct GoldSpins : VideRudiController {
    bool isInVideRudiTheme() const override { return true; }
    bool isTokenAvailable() const override { return true; }
};

// The base of the slot tests. The scene owns the nodes; the rig keeps handles to them and owns the
// controller, which visit() can replace while the nodes stay.
struct SlotRig : NetworkFixture {
    Notes said;
    TestLogin login;
    User& user = User::getInstance();
    Handle<TestTheme> theme;
    Handle<TestFooter> footer;
    TestHeader* header = nullptr;
    std::unique_ptr<ThemeControl> ctl;
    std::map<std::string, int64_t> stamps;  ///< of the last request, by command

    SlotRig() {
        // Set before connect(), so that requests are stamped from the start. A message holds its
        // command at index 0 and its data at index 2.
        server.answer = [this](const Value& message) {
            stamps[message[0].asText()] = message[2]["_timestamp"].asInt();
        };
        connect();
        server.send(LOGIN, json::parse(R"({"user_id": 7, "coins": 10000, "level": 5, "experience": 13800,
                                           "server_time": 1800000000})"));
        frames();
        GameScene* scene = enterScene(std::make_unique<GameScene>("PlayScene"));
        theme = scene->layer().addChild(std::make_unique<TestTheme>(said));
        footer = scene->layer().addChild(std::make_unique<TestFooter>(said));
        header = scene->layer().addChild(std::make_unique<TestHeader>());
        user.setHeader(header);
        // Comes after the nodes and the scene, as the controller takes references to both.
        visit();
        frames();
        server.takeCommands();
    }

    void visit() {
        // The new controller is built before the old one is destroyed. It knows neither bar yet,
        // so both are handed over again.
        ctl = std::make_unique<ThemeControl>(*theme, *scene());
        ctl->bars().setFooter(footer.get());
        ctl->bars().setHeader(header);
    }
    /// As after "enter_theme", without the way in: bets of 100, 200 and 500, replies are taken.
    void open() {
        ctl->commands().initPotpCmd();
        ctl->commands().setRequestStatus(true);
        ctl->bets().initBetControl(
            json::parse(R"({"default_bet": 100, "bet_per_line": [100, 200, 500], "max_lines": 20})"));
        // Drops what the setup has noted, so that a test starts with an empty list.
        said.clear();
    }
    /// The server answers the last request of that command.
    void reply(std::string_view cmd, Value payload) {
        // The request must have reached the server first, or the stamp is that of an older one, or
        // 0 if there was none. Hence the frames() between an action and its reply.
        server.send(cmd, std::move(payload), stamps[std::string(cmd)]);
        frames();
    }
    void replySpin(const char* result) {
        // The reply has a list of results; this one is a batch of a single spin.
        reply(BATCH_SPIN, Value::map({{"list", Value::list({json::parse(result)})}}));
    }
    /// A whole spin, until the slot is at rest.
    void spin(const char* result = R"({"total_win": 0})") {
        ctl->spin().toSpin();
        frames();
        replySpin(result);
        app.play(3);
    }
    void play(double seconds) { app.play(seconds); }
    // In world coordinates, so that a tap hits the node wherever its parents have moved or scaled
    // it.
    static Vec2 middleOf(const Node& node) { return node.worldPoint(node.size().center()); }
    void tap(const Node& node) {
        // Both touches fall between two frames, so this is the shortest press there is.
        app.input().touchBegan(middleOf(node));
        app.input().touchEnded(middleOf(node));
        frames();
    }
};

}
