#pragma once
// The running client: the services it was given, the scene it shows, and every controller. A test makes an App of its
// own and has fresh controllers; only one lives at a time.

#include "engine/base/Clock.h"
#include "engine/base/Function.h"
#include "engine/base/Scheduler.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace ravo {

class Audio;
class Databases;
class Device;
class Files;
class Fonts;
class Frames;
class Http;
class Input;
class Renderer;
class Scene;
class Settings;
class Node;
class Skeletons;
class Textures;
class View;

struct AppOptions {
    std::string dataDir;                 ///< the writable folder; empty: a fresh temporary one, removed at the end
    std::vector<std::string> resources;  ///< resource roots, first one first; empty: those of the build
    int width = 1280, height = 720;      ///< the device's frame in pixels, held landscape
    bool headless = true;                ///< no window; pictures can still be taken
    bool draws = true;                   ///< false: no GL context at all, for tests of rules
    bool manualClock = true;             ///< frames come when `frame` is called, faster than real time
    uint64_t seed = 1;
};

class App {
public:
    explicit App(AppOptions options = {});
    ~App();
    App(const App&) = delete;
    static App& current();  ///< throws when none runs
    static bool running();

    const AppOptions& options() const;
    Clock& clock();
    ManualClock* manualClock();  ///< nullptr when the clock is the system's
    Random& random();
    Scheduler& scheduler();
    Files& files();
    Settings& settings();
    Databases& databases();
    Http& http();
    Audio& audio();
    Device& device();
    View& view();
    Renderer& renderer();
    Textures& textures();
    Frames& frames();
    Fonts& fonts();
    Skeletons& skeletons();
    Input& input();

    Scene* scene() const;  ///< the running one, or none
    void runScene(
        std::unique_ptr<Scene> next);  ///< from the next frame on; the old scene's nodes and actions go with it
    Node& overlay();                   ///< drawn above every scene, and outlives them

    /// One turn: what workers posted, input, scheduled calls, updates and actions of the nodes, drawing, and last the
    /// memory of removed nodes. Longer frames than 0.1 s count as 0.1 s; a manual clock moves by all of it.
    /// By the system's clock a frame waits until it is due, and counts the time that has really passed.
    void frame(double seconds = 1.0 / 60);
    /// Manual clock: frames of 1/60 s until `seconds` have passed.
    void play(double seconds);
    void drawNextFrame();   ///< a headless or minimised app draws only when a picture is wanted
    void visitNextFrame();  ///< asks all nodes to draw, and paints nothing: finds their faults in no time
    void setFrameInterval(double seconds);
    double frameInterval() const;
    void quit();
    bool quitting() const;

    /// The player put the game away, or took it up again. The hook hears each change, in the next frame.
    void setBackground(bool away);
    bool inBackground() const;
    void setBackgroundHook(std::function<void(bool away)> hook);

    /// From any thread: runs `call` on the game thread, between frames.
    void post(Function<void()> call);

    /// The one object of a type that this App owns, made on first use and destroyed in reverse order.
    template <class T>
    T& single() {
        if (!slotOf<T>.object) makeSingle(slotOf<T>, make<T, T>, end<T, T>);
        return *static_cast<T*>(slotOf<T>.object);
    }
    /// For tests: puts a subclass in the place of a Single, whose getInstance() returns it from then on. An object that
    /// was there before is destroyed.
    template <class Form>
    Form& replace() {
        using T = typename Form::SingleType;
        makeSingle(slotOf<T>, make<T, Form>, end<T, Form>);
        return static_cast<Form&>(single<T>());
    }

private:
    // Instantiated for some controllers in nearly every source: plain pointers compile faster than std::shared_ptr.
    struct SingleSlot {
        void* object;  // a T
        void (*end)(void* object);
        bool making;
    };
    template <class T>
    static inline SingleSlot slotOf{};
    template <class T, class Form>
    static void* make() {
        return static_cast<T*>(new Form);
    }
    template <class T, class Form>
    static void end(void* object) {
        delete static_cast<Form*>(static_cast<T*>(object));
    }
    void makeSingle(SingleSlot& slot, void* (*make)(), void (*end)(void* object));
    void endSingles();
    std::vector<SingleSlot*> _singles;  // in the order in which they were made
    double waitForFrame();
    void fitView();
    struct Parts;
    Parts* _parts = nullptr;  // plain: the services ask for each other until the last has ended
};

inline App& app() { return App::current(); }

/// `class BadgeController : public Single<BadgeController>` gives BadgeController::getInstance().
template <class T>
class Single {
public:
    using SingleType = T;
    static T& getInstance() { return app().single<T>(); }
};

}
