/*
 * Checks the App as a whole: the objects it owns, its clock, the order of work inside a frame, the
 * change of scenes, the view's units and the window's events. Tests without a window step the app
 * by hand with frame(), and most effects, such as a new scene, a turned view or a queued event,
 * show only after that call. The window tests push SDL events into the queue and look at what
 * nodes and view made of them. Many tests collect lines in a log and compare its order.
 */
#include "engine/App.h"

#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/net/HttpServer.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Input.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "tests/engine/scene/SceneFixture.h"

#include <SDL.h>

#include <filesystem>
#include <thread>

namespace ravo {
namespace {

using Lines = std::vector<std::string>;

TEST(App, OwnsOneObjectOfATypeAndEndsThemInReverse) {
    // Static, because the member functions of a local class cannot use the automatic variables of
    // the function around it.
    static Lines log;
    struct First {
        First() { log.push_back("+first"); }
        // Reads the settings while the app is ending, so these have to outlive the objects made by
        // single().
        ~First() { log.push_back(app().settings().text("name") + " -first"); }
    };
    struct Second {
        // Asking for First here finishes it before Second, and therefore ends it after Second. The
        // dependency sets the order, not the test.
        Second() { app().single<First>(), log.push_back("+second"); }
        ~Second() { log.push_back("-second"); }
    };
    struct Circle {
        // Asks for itself before it is finished. That must throw, as it would otherwise recurse
        // without end.
        Circle() { app().single<Circle>(); }
    };
    EXPECT_THROW(app(), std::logic_error);
    {
        App app({.draws = false});
        // A second app is refused while one is alive, and the attempt must leave current()
        // pointing at the first.
        EXPECT_THROW(App({.draws = false}), std::logic_error);
        EXPECT_EQ(&App::current(), &app);
        app.settings().setText("name", "still there:");
        EXPECT_EQ(&app.single<Second>(), &app.single<Second>());
        EXPECT_THROW(app.single<Circle>(), std::logic_error);
    }
    EXPECT_EQ(log, (Lines{"+first", "+second", "-second", "still there: -first"}));
    EXPECT_FALSE(App::running());
}

// Objects of single() belong to one app. The first round raises the count as it ends, and the
// second must still find 0.
TEST(App, TakesNoObjectOfTheAppBefore) {
    struct Count {
        int value = 0;
    };
    struct AsksAtItsEnd {
        ~AsksAtItsEnd() { ++App::current().single<Count>().value; }
    };
    for (int run = 0; run < 2; ++run) {
        App app({.draws = false});
        EXPECT_EQ(app.single<Count>().value, 0);
        // No frame runs, so the posted call is dropped with the app, and its captured object asks
        // for Count as late as that.
        app.post([last = AsksAtItsEnd()] {});
    }
}

// Without a dataDir the app gets a folder of its own and removes it at its end. A named folder
// stays, with the settings in it.
TEST(App, LeavesOnlyAFolderThatWasNamed) {
    std::string path;
    {
        App app({.draws = false});
        path = app.files().writablePath();
        EXPECT_TRUE(std::filesystem::is_directory(path));
    }
    EXPECT_FALSE(std::filesystem::exists(path));
    {
        App app({.dataDir = path, .draws = false});
        // Nothing saves this explicitly; the value has to be on disk once the app has ended.
        app.settings().setInteger("coins", 5);
    }
    // The temporary app ends with this statement, before the folder is removed below.
    EXPECT_EQ(App({.dataDir = path, .draws = false}).settings().integer("coins"), 5);
    std::filesystem::remove_all(path);
}

TEST(App, CountsTheTimeOfTheSystemsClock) {
    App app({.draws = false, .manualClock = false});
    app.setFrameInterval(0);
    double passed = 0;
    app.overlay().setUpdate([&](double seconds) { passed += seconds; });
    const double start = app.clock().monotonic();
    // The 1000 must not count. Even with long frames held to 0.1 s, five of them would add up to
    // 0.5, well above the bound below.
    for (int i = 0; i < 5; ++i) app.frame(1000);
    EXPECT_LE(passed, app.clock().monotonic() - start + 0.1);  // the first frame began with the app
}

TEST(App, AFrameByHandHasTheAnswersOfWorkers) {
    // Declared before the app, so it is still there when the app and its requests end.
    HttpServer server;
    server.handle("GET", "/late", [](const auto&) -> HttpServer::Answer { return {.body = "here", .delay = 0.05}; });
    App app({.draws = false});
    std::string answer;
    app.http().send({.url = server.url("/late")}, [&](const HttpAnswer& came) { answer = came.body; });
    // The answer takes 0.05 s, yet one frame is enough: with the manual clock, frame() has to wait
    // for the workers, or tests would depend on timing.
    app.frame();
    EXPECT_EQ(answer, "here");
}

class Frame : public SceneFixture {};

TEST_F(Frame, HasAnOrder) {
    Lines log;
    const auto write = [&](const char* line) { return [&log, line] { log.push_back(line); }; };
    // Set up in an order unlike the expected one, so that the log shows the order of the frame and
    // not that of the calls.
    layer().run(action::call(write("action")));
    layer().setUpdate([&](double) { log.push_back("update"); });
    app.scheduler().once(0, write("timer"));
    // Posted from another thread; the join makes sure it is queued before the frame begins.
    std::thread([&] { app.post(write("posted")); }).join();
    app.frame();
    EXPECT_EQ(log, (Lines{"posted", "timer", "update", "action"}));
    // The update refers to the local log, which is gone before the fixture's layer is.
    layer().setUpdate({});
}

// Updates get 0.05, then 0.1 in place of 5, then nothing for a negative or NaN length, 0.15 in
// all. The clock moves by the full 5 s, so timers still see the real time.
TEST_F(Frame, MovesTheClockAndHoldsLongFramesShort) {
    double passed = 0;
    layer().setUpdate([&](double seconds) { passed += seconds; });
    const double start = app.clock().monotonic();
    app.frame(0.05);
    app.frame(5);
    app.frame(-1);
    app.frame(NAN);
    EXPECT_DOUBLE_EQ(passed, 0.15);
    EXPECT_DOUBLE_EQ(app.clock().monotonic() - start, 5.05);

    log::Capture quiet;
    // A frame asked for inside a frame is refused with a message; running it would enter the same
    // nodes again.
    layer().setUpdate([&](double) { app.frame(); });
    app.frame();
    EXPECT_TRUE(quiet.has("inside a frame"));
    layer().setUpdate({});
}

TEST_F(Frame, ASceneGoesWithAllThatBelongsToIt) {
    Lines log;
    const NodeHandle old = add(layer());
    const Handle<Scene> first = app.scene();
    old->run(action::forever(action::call([&] { log.push_back("old"); })));
    old->setOnExit([&] { log.push_back("left"); });
    app.overlay().run(action::sequence(action::wait(0.02f), action::call([&] { log.push_back("overlay"); })));

    // runScene() only notes the scene for the next frame, so the second request replaces this one
    // and it never appears.
    app.runScene(std::make_unique<Scene>("never shown"));
    auto next = std::make_unique<Scene>("next");
    next->layer().run(action::call([&] { log.push_back("new"); }));
    next->setOnEnter([&] { log.push_back("entered"); });
    app.runScene(std::move(next));
    EXPECT_EQ(app.scene(), first.get());
    app.frame();
    EXPECT_FALSE(old || first);
    EXPECT_EQ(app.scene()->name(), "next");
    // The old scene leaves before the new one enters, and the new one acts in the same frame.
    // There is no "old" in the log: its action did not run again.
    EXPECT_EQ(log, (Lines{"left", "entered", "new"}));
    app.frame();
    // The overlay belongs to no scene, so its wait goes on across the change.
    EXPECT_EQ(log.back(), "overlay");
}

TEST_F(Frame, TheSceneFollowsTheView) {
    EXPECT_EQ(layer().size(), Size(1280, 720));
    app.view().setPortrait(true);
    app.frame();
    EXPECT_EQ(layer().size(), Size(720, 1280));
    EXPECT_EQ(app.overlay().size(), Size(720, 1280));
}

// The factor is 720 / 1080, so 2340 pixels are 1560 units. Pixels count from the top and units
// from the bottom, which makes the upper right pixel corner (1560, 720) and, in portrait, the
// lower left one (0, 0).
TEST(View, ShowsTheShortSideAs720Units) {
    View view(2340, 1080);
    EXPECT_EQ(view.size(), Size(1560, 720));
    EXPECT_EQ(view.toDesign({2340, 0}), Vec2(1560, 720));
    view.setPortrait(true);
    EXPECT_EQ(view.size(), Size(720, 1560));
    EXPECT_EQ(view.pixels(), Size(1080, 2340));
    EXPECT_EQ(view.landscapeSize(), Size(1560, 720));
    EXPECT_EQ(view.toDesign({0, 2340}), Vec2(0, 0));
    view.setPixels(720, 1280);
    EXPECT_EQ(view.size(), Size(720, 1280));
    // A window may report no size at all; the view must still keep one that can be divided by.
    view.setPixels(0, 0);
    EXPECT_GT(view.size().width, 0);
}

TEST(Window, TurnsWithTheDevice) {
    // SDL chooses its video driver when video starts, so this has to come before the app.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    App app({.width = 640, .height = 360, .headless = false});
    auto* const window = static_cast<SDL_Window*>(app.renderer().window());
    const auto turn = [&](bool portrait) {
        app.view().setPortrait(portrait);
        app.frame();
        return app.view().pixels();
    };
    for (int visit = 0; visit < 2; ++visit) {  // the events of one turn come after the next
        EXPECT_EQ(turn(true), Size(360, 640));
        EXPECT_EQ(turn(false), Size(640, 360));
    }
    turn(true);
    // The window becomes landscape behind the app's back. Turning to landscape then asks for the
    // size it already has, and the view must get there all the same.
    SDL_SetWindowSize(window, 640, 360);  // as a window manager does that gives each window its size
    app.frame();
    EXPECT_EQ(turn(false), Size(640, 360));
    app.frame();
    EXPECT_EQ(app.view().size(), Size(1280, 720));
}

TEST(Window, DrawsNothingWhileItIsMinimised) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    struct Drawn : Node {
        void draw(Renderer&, const Affine&, Color) override { ++count; }
        int count = 0;
    };
    App app({.width = 640, .height = 360, .headless = false});
    auto* const node = app.overlay().addChild(std::make_unique<Drawn>());
    const auto drawnAfter = [&](SDL_WindowEventID event) {
        // The event is queued and the count reset before the three frames, so even the frame that
        // takes in the event must not draw when minimised.
        SDL_Event happened{.window = {.type = SDL_WINDOWEVENT, .event = static_cast<Uint8>(event)}};
        SDL_PushEvent(&happened);
        node->count = 0;
        for (int i = 0; i < 3; ++i) app.frame();
        return node->count;
    };
    EXPECT_EQ(drawnAfter(SDL_WINDOWEVENT_MINIMIZED), 0);
    EXPECT_EQ(drawnAfter(SDL_WINDOWEVENT_RESTORED), 3);
}

// One pixel is two units here and y is turned over: (10, 20) becomes (20, 720 - 40) = (20, 680).
TEST(Window, HandsOnWhatThePlayerDoes) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    App app({.width = 640, .height = 360, .headless = false});
    app.runScene(std::make_unique<Scene>("window"));
    app.frame();
    Lines log;
    const auto write = [&](const char* what, Vec2 at) { log.push_back(fmt::format("{} {},{}", what, at.x, at.y)); };
    Node& layer = app.scene()->layer();
    addTouchListener(layer, {.began = [&](const Touch& touch) { return write("down", touch.at), true; },
                             .moved = [&](const Touch& touch) { write("drag", touch.at); },
                             .ended = [&](const Touch& touch) { write("up", touch.at); }});
    addKeyListener(layer, [&](Key key) { return log.push_back(key == Key::Back ? "back" : "key"), true; });
    addMouseListener(layer, {.scrolled = [&](Vec2 at, Vec2) { return write("wheel", at), true; }});

    // Takes the event by value to have an address for SDL_PushEvent, which copies it into the
    // queue.
    const auto happen = [](SDL_Event event) { SDL_PushEvent(&event); };
    happen({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 10, .y = 20}});
    happen({.motion = {.type = SDL_MOUSEMOTION, .x = 20, .y = 20}});
    happen({.button = {.type = SDL_MOUSEBUTTONUP, .button = SDL_BUTTON_LEFT, .x = 20, .y = 30}});
    // A wheel event here carries no position, so the place of the last motion counts, (20, 20),
    // and not that of the release.
    happen({.wheel = {.type = SDL_MOUSEWHEEL, .y = 1}});
    happen({.key = {.type = SDL_KEYUP, .keysym = {.sym = SDLK_ESCAPE}}});
    app.frame();
    EXPECT_EQ(log, (Lines{"down 20,680", "drag 40,680", "up 40,660", "wheel 40,680", "back"}));

    // 500 pixels are the short side, so the factor is 1.44 and the width 1440. Neither this nor
    // the quit takes effect before the frame reads the queue.
    happen({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_SIZE_CHANGED, .data1 = 1000, .data2 = 500}});
    happen({.quit = {.type = SDL_QUIT}});
    EXPECT_FALSE(app.quitting());
    app.frame();
    EXPECT_EQ(layer.size(), Size(1440, 720));
    EXPECT_TRUE(app.quitting());
}

}
}
