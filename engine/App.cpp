/*
 * Builds the services of the client in one Parts object and runs its turns. A frame first carries
 * out a waiting change of scene, then runs posted calls, window events, scheduled calls, updates
 * and actions, and draws last before it closes the loop. runScene, drawNextFrame and
 * visitNextFrame only leave a mark that a later frame uses up. Other threads come in through post
 * alone, whose list has a mutex. Singles are made on demand, noted in order of completion, and
 * destroyed before the services.
 */
#include "engine/App.h"

#include "engine/WindowEvents.h"
#include "engine/audio/Audio.h"
#include "engine/base/Awaited.h"
#include "engine/base/Guard.h"
#include "engine/base/Teardown.h"
#include "engine/net/Http.h"
#include "engine/platform/Device.h"
#include "engine/platform/ScriptedServices.h"
#include "engine/render/Fonts.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/scene/Input.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneLoop.h"
#include "engine/scene/Skeleton.h"
#include "engine/storage/Database.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"

#include <malloc.h>

#include <chrono>
#include <filesystem>
#include <mutex>
#include <thread>

namespace ravo {

namespace fs = std::filesystem;

constexpr double kLongestWait = 30;  // seconds that a frame by hand waits for a worker, on a busy machine too

static App* runningApp = nullptr;

/// The writable folder. Without a name it is a temporary one, removed when the app ends.
struct DataFolder {
    explicit DataFolder(const std::string& named) : path(named), temporary(named.empty()) {
        if (temporary) {
            path = (fs::temp_directory_path() / "ravo-XXXXXX").string();
            // mkdtemp writes the real name over the six X in the string itself, so path is right
            // afterwards.
            if (!mkdtemp(path.data())) throw std::runtime_error("can't make a folder like " + path);
        } else {
            fs::create_directories(path);
            // An absolute path still holds after the working directory has changed.
            path = fs::absolute(path).string();
        }
    }
    // A copy would remove the temporary folder while the other object still uses it.
    DataFolder(const DataFolder&) = delete;
    ~DataFolder() {
        std::error_code ignored;
        if (temporary) fs::remove_all(path, ignored);
    }
    std::string file(const char* name) const { return (fs::path(path) / name).string(); }

    std::string path;
    bool temporary;
};

/// From the ";" list that the build was given.
static std::vector<std::string> builtResources() {
    std::vector<std::string> roots;
    std::string_view left = RAVO_RESOURCES;
    while (!left.empty()) {
        // For "a;;b" the turns give "a", then an empty entry that is skipped, then "b". At the
        // last entry find returns npos, and the minimum makes that the rest of the text.
        const size_t end = std::min(left.find(';'), left.size());
        if (end) roots.emplace_back(left.substr(0, end));
        left.remove_prefix(std::min(end + 1, left.size()));
    }
    return roots;
}

static std::unique_ptr<Clock> makeClock(bool manual) {
    if (manual) return std::make_unique<ManualClock>();
    return std::make_unique<SystemClock>();
}

static Post poster(App& app) {
    return [&app](Function<void()> call) { app.post(std::move(call)); };
}

/// The services, in the order in which they are made; they end in reverse.
struct App::Parts {
    // App::_parts is still null while this runs, so no service may post or ask the App for another
    // service in its constructor.
    Parts(App& app, AppOptions given)
        : options(std::move(given)),
          folder(options.dataDir),
          clock(makeClock(options.manualClock)),
          random(options.seed),
          files(folder.path, options.resources.empty() ? builtResources() : options.resources),
          settings(folder.file("settings.json")),
          databases(folder.path),
          device(
              Platform::Android, settings,
              options.headless ? fileSecretStore(folder.file("secrets")) : desktopSecretStore(folder.file("secrets")),
              scriptedServices(poster(app)), !options.headless),
          http(poster(app)),
          view(options.width, options.height),
          renderer({!options.headless, options.draws, options.width, options.height, "Lumitra Casino"}),
          audio(!options.headless),
          input(*clock) {}

    // Options and folder stand first because the members below take their settings and paths from
    // them.
    AppOptions options;
    DataFolder folder;
    std::unique_ptr<Clock> clock;
    Random random;
    std::mutex postedMutex;
    std::vector<Function<void()>> posted;
    // Empties the list under the lock, and the calls run without it. A call may therefore post
    // another one, which waits for the next frame.
    std::vector<Function<void()>> takePosted() {
        std::lock_guard lock(postedMutex);
        return std::exchange(posted, {});
    }

    Files files;
    Settings settings;
    Databases databases;
    Device device;
    Http http;
    View view;
    Renderer renderer;
    Textures textures;
    Frames frames;
    Fonts fonts;
    Skeletons skeletons;
    Audio audio;
    Input input;

    Scheduler scheduler;
    SceneLoop loop;
    std::unique_ptr<Scene> next;
    // Kept beside `next`, so that runScene(nullptr) counts as a change too.
    bool switches = false;

    // lastFrame reads the clock, so it must be declared after it.
    double interval = 1.0 / 60, lastFrame = clock->monotonic();
    bool portrait = false, inFrame = false, drawsNext = false, visitsNext = false, quitting = false, away = false;
    WindowPlace landscapeWindow;  // where it stood before it was turned upright
    std::function<void(bool away)> backgroundHook;
};

App::App(AppOptions options) {
    if (runningApp) throw std::logic_error("an App runs already");
    // Without this glibc gives memory back in each frame, and frames take five times as long.
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    mallopt(M_MMAP_THRESHOLD, 256 << 20);
    runningApp = this;
    try {
        _parts = new Parts(*this, std::move(options));
    } catch (...) {
        // The destructor does not run when a constructor throws, so the pointer is taken back
        // here; else no later App could start.
        runningApp = nullptr;
        throw;
    }
    overlay().setSize(view().size());
    scheduler().every(1, [this] { settings().flushSoon(); });
}

// Scenes go before the singles and singles before the services, so that each still finds what it
// uses. runningApp is cleared last, because destructors in Parts may ask for App::current().
App::~App() {
    const Teardown teardown;
    _parts->next.reset();
    _parts->loop.clear();
    endSingles();
    _parts->takePosted();  // destroyed here, while the services that they may use still exist
    _parts->loop.close();
    endSingles();  // made anew meanwhile; the next App makes its own
    delete _parts;
    runningApp = nullptr;
}

App& App::current() {
    if (!runningApp) throw std::logic_error("no App runs");
    return *runningApp;
}
bool App::running() { return runningApp; }

const AppOptions& App::options() const { return _parts->options; }
Clock& App::clock() { return *_parts->clock; }
ManualClock* App::manualClock() { return dynamic_cast<ManualClock*>(_parts->clock.get()); }
Random& App::random() { return _parts->random; }
Scheduler& App::scheduler() { return _parts->scheduler; }
Files& App::files() { return _parts->files; }
Settings& App::settings() { return _parts->settings; }
Databases& App::databases() { return _parts->databases; }
Http& App::http() { return _parts->http; }
Audio& App::audio() { return _parts->audio; }
Device& App::device() { return _parts->device; }
View& App::view() { return _parts->view; }
Renderer& App::renderer() { return _parts->renderer; }
Textures& App::textures() { return _parts->textures; }
Frames& App::frames() { return _parts->frames; }
Fonts& App::fonts() { return _parts->fonts; }
Skeletons& App::skeletons() { return _parts->skeletons; }
Input& App::input() { return _parts->input; }

// ---- Scenes ----

Scene* App::scene() const { return static_cast<Scene*>(_parts->loop.scene()); }
Node& App::overlay() { return _parts->loop.overlay(); }

// A second call before the next frame replaces the scene that waits, which is then never shown.
// The running scene stays until that frame, but the input hears at once that it ends.
void App::runScene(std::unique_ptr<Scene> next) {
    _parts->next = std::move(next);
    _parts->switches = true;
    _parts->input.sceneEnds();
}

// ---- Frames ----

void App::frame(double seconds) {
    Parts& p = *_parts;
    if (p.inFrame) return reportFault("frame", "asked for inside a frame");
    p.inFrame = true;
    // Written as a negation so that NaN becomes 0 too, not only negative numbers.
    if (!(seconds > 0)) seconds = 0;
    if (ManualClock* clock = manualClock()) {
        clock->advance(seconds);
        // Waits before the posted calls are taken, so that what workers post meanwhile still runs
        // in this turn.
        Awaited::wait(kLongestWait);
    } else {
        seconds = waitForFrame();
    }
    seconds = std::min(seconds, 0.1);

    // The mark is cleared before the scenes change, so a runScene called during the change stays
    // marked for the next frame.
    if (std::exchange(p.switches, false)) {
        p.loop.setScene(std::move(p.next));
        p.input.sceneBegins();
    }
    p.loop.open();

    for (const auto& call : p.takePosted()) guard("posted call", call);
    if (p.renderer.window()) pumpWindowEvents(*this);
    // Comes after the window events, which may have changed the view, and before scheduled calls
    // and updates, which then see the new size.
    fitView();
    p.scheduler.advance(seconds);
    p.loop.update(seconds);
    p.loop.act(seconds);
    const bool isSeen = !p.options.headless && !p.away;
    // The exchange stands first so that a request is used up even if the frame would be drawn
    // anyway. A headless app that asks once draws one frame and not the next.
    if (p.renderer.draws() && (std::exchange(p.drawsNext, false) || isSeen)) {
        p.renderer.beginFrame(p.view.size(), p.view.pixels());
        guard("drawing", [&] { p.loop.draw(p.renderer); });
        p.renderer.endFrame();
    } else if (std::exchange(p.visitsNext, false)) {
        // Without beginFrame and endFrame around it. This is reached only when the frame is not
        // painted; a visit asked for along with a picture waits for a later frame.
        guard("drawing", [&] { p.loop.draw(p.renderer); });
    }
    p.loop.close();
    p.inFrame = false;
}

/// The device was turned, or its window resized.
void App::fitView() {
    void* const window = renderer().window();
    const bool turned = std::exchange(_parts->portrait, view().portrait()) != view().portrait();
    if (turned && window) {
        WindowPlace& landscape = _parts->landscapeWindow;
        if (_parts->portrait) {
            landscape = windowPlace(window);
            // Width and height change places: 1280 x 720 asks for 720 x 1280. The place was read
            // just before, as it can't be known once the window is upright.
            showUpright(window, {static_cast<float>(landscape.height), static_cast<float>(landscape.width)});
        } else {
            placeWindow(window, landscape);
        }
        // A window that keeps its size sends no event, and one from before the turn may have come after it.
        const WindowPlace now = windowPlace(window);
        view().setPixels(now.width, now.height);
    }
    const Size size = view().size();
    // The overlay keeps the size that was last handed out, so it tells whether the view has
    // changed since.
    if (overlay().size() == size) return;
    overlay().setSize(size);
    if (scene()) scene()->setSize(size);
}

/// Sleeps until the next frame is due. Returns the seconds since the last one.
double App::waitForFrame() {
    // With 1/60 s between frames and 5 ms gone, it sleeps about 11.7 ms. lastFrame becomes the
    // present time, not the due one, so a late frame is not followed by a burst of short ones.
    const double due = _parts->lastFrame + frameInterval();
    const double early = due - clock().monotonic();
    if (early > 0) std::this_thread::sleep_for(std::chrono::duration<double>(early));
    const double now = clock().monotonic();
    return now - std::exchange(_parts->lastFrame, now);
}

void App::play(double seconds) {
    constexpr double step = 1.0 / 60;
    // play(0.04) makes two frames of 1/60 s and one of about 0.0067 s. The limit of 1e-9 keeps a
    // remainder from rounding from becoming a frame.
    for (double left = seconds; left > 1e-9; left -= step) frame(std::min(step, left));
}

void App::drawNextFrame() { _parts->drawsNext = true; }
void App::visitNextFrame() { _parts->visitsNext = true; }
void App::setFrameInterval(double seconds) { _parts->interval = seconds; }
double App::frameInterval() const { return _parts->interval; }
void App::quit() { _parts->quitting = true; }
bool App::quitting() const { return _parts->quitting; }

void App::setBackground(bool away) {
    // A repeated report posts nothing. The state changes at once, while the hook is looked up only
    // when the posted call runs, so one set in between is the one that hears it.
    if (std::exchange(_parts->away, away) == away) return;
    post([this, away] {
        if (_parts->backgroundHook) _parts->backgroundHook(away);
    });
}
bool App::inBackground() const { return _parts->away; }
void App::setBackgroundHook(std::function<void(bool)> hook) { _parts->backgroundHook = std::move(hook); }

void App::post(Function<void()> call) {
    std::lock_guard lock(_parts->postedMutex);
    _parts->posted.push_back(std::move(call));
}

// ---- The one object of a type ----

void App::makeSingle(SingleSlot& slot, void* (*make)(), void (*end)(void* object)) {
    // A constructor that asks for its own type, perhaps by way of others, would come back here
    // without end.
    if (slot.making) throw std::logic_error("an object was asked for while it was being made");
    slot.making = true;
    struct Made {
        // Clears the mark when make() throws as well, so that the object can be asked for again.
        ~Made() { slot.making = false; }
        SingleSlot& slot;
    } const made{slot};
    // The new object and its end function are in the slot before the old object ends, so a
    // destructor that asks for this type gets the new one.
    void* const before = std::exchange(slot.object, make());
    const auto endBefore = std::exchange(slot.end, end);
    // Noted after make() has returned: singles that the constructor asked for stand earlier in the
    // list and end later. A replaced slot is listed twice, and endSingles finds it empty the
    // second time.
    _singles.push_back(&slot);
    if (before) endBefore(before);
}

/// Destroys them in reverse order of creation, so that each outlives those that depend on it.
void App::endSingles() {
    while (!_singles.empty()) {
        SingleSlot& slot = *_singles.back();
        _singles.pop_back();
        // The slot is emptied first. A destructor that asks for this type makes a new object,
        // which joins the list and is ended by this same loop.
        if (void* const object = std::exchange(slot.object, nullptr)) slot.end(object);
    }
}

}
