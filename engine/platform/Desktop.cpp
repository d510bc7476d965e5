/*
 * Starts detached programs and shows notifications that fall due later. A Notifier keeps its notes
 * sorted by time; add() and clear() change them under the lock, while its thread sleeps until the
 * earliest is due. The thread lets go of the lock to show a note, so callers never wait for the
 * desktop.
 */
#include "engine/platform/Desktop.h"

#include "engine/base/Log.h"

#include <fcntl.h>
#include <gio/gio.h>
#include <libnotify/notify.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>

namespace ravo::desktop {

namespace {

bool prepare() { return notify_is_initted() || notify_init("Lumitra Casino"); }

// Asks over D-Bus and may block. The pointers start as null, which g_free accepts, so a failed
// call needs no special case.
bool somebodyShowsThem() {
    char* about[4] = {};
    const bool answers = prepare() && notify_get_server_info(&about[0], &about[1], &about[2], &about[3]);
    for (char* text : about) g_free(text);
    return answers;
}

void show(const std::string& title, const std::string& text) {
    if (!prepare()) return log::info("notifications cannot be shown here");
    NotifyNotification* notification = notify_notification_new(title.c_str(), text.c_str(), nullptr);
    GError* error = nullptr;
    if (!notify_notification_show(notification, &error))
        log::info("a notification was not shown: {}", error ? error->message : "");
    g_clear_error(&error);
    g_object_unref(notification);
}

}

bool hasDisplay() {
    const char* const displays[] = {std::getenv("WAYLAND_DISPLAY"), std::getenv("DISPLAY")};
    return std::any_of(std::begin(displays), std::end(displays), [](const char* name) { return name && *name; });
}

// Forks twice: the middle process exits at once and is reaped here, so the program itself never
// becomes our zombie.
bool start(const std::vector<std::string>& command, int input) {
    // Built before the fork, because the child of a process with threads must not allocate memory.
    std::vector<char*> arguments;
    for (const std::string& word : command) arguments.push_back(const_cast<char*>(word.c_str()));
    arguments.push_back(nullptr);
    int failure[2];  // closed by a successful exec, written to otherwise
    if (::pipe2(failure, O_CLOEXEC) != 0) return false;
    const pid_t child = ::fork();
    if (child == 0) {
        ::setsid();
        // execvp returns only on failure. Then this process, or the middle one if it could not
        // fork, reaches the write below.
        const pid_t program = ::fork();
        if (program == 0) {
            // The copy made by dup2 survives exec. Higher descriptors are only marked, not closed,
            // so the pipe can still report a failed exec.
            if (input >= 0) ::dup2(input, STDIN_FILENO);
            ::close_range(STDERR_FILENO + 1, ~0U, CLOSE_RANGE_CLOEXEC);
            ::execvp(arguments[0], arguments.data());
        }
        ::_exit(program > 0 ? 0 : static_cast<int>(::write(failure[1], "!", 1)));
    }
    ::close(failure[1]);
    // With our own write end closed, read gives 0 once exec has closed the last copy, or 1 when a
    // mark was written.
    char mark = 0;
    const bool started = child > 0 && ::read(failure[0], &mark, 1) == 0;
    ::close(failure[0]);
    if (child > 0) ::waitpid(child, nullptr, 0);
    return started;
}

bool openInBrowser(const std::string& url) { return start({"xdg-open", url}); }

void registerBusTypes() {
    static std::once_flag once;
    std::call_once(once, [] {
        for (const GType type : {G_TYPE_DBUS_CONNECTION, G_TYPE_DBUS_PROXY}) g_type_class_ref(type);
    });
}

Notifier::Notifier() {
    registerBusTypes();
    _thread = std::thread([this] { run(); });
}

Notifier::~Notifier() {
    {
        std::lock_guard holding(_lock);
        _stopping = true;
    }
    _changed.notify_one();
    _thread.join();
}

void Notifier::add(const std::string& title, const std::string& text, double delay) {
    // A negative delay means now. The upper bound, about three years, keeps the conversion to
    // clock ticks from overflowing.
    const auto wait = std::chrono::duration<double>(std::clamp(delay, 0.0, 1e8));
    std::lock_guard holding(_lock);
    _due.emplace(Time::clock::now() + std::chrono::duration_cast<Time::duration>(wait), Note{title, text});
    // The new note may be due before the one the thread is waiting for.
    _changed.notify_one();
}

void Notifier::clear() {
    std::lock_guard holding(_lock);
    _due.clear();
}

void Notifier::run() {
    _reachesPlayer = somebodyShowsThem();
    std::unique_lock holding(_lock);
    while (!_stopping) {
        if (_due.empty()) {
            _changed.wait(holding);
        } else if (const auto next = _due.begin()->first; next > Time::clock::now()) {
            // Waits on a copy of the time, as clear() may erase the entry meanwhile. After any
            // wake-up the loop looks at everything afresh.
            _changed.wait_until(holding, next);
        } else {
            // Leaves the map before the lock is released: clear() can no longer stop this note,
            // nor pull it away while it is shown.
            const Note note = _due.extract(_due.begin()).mapped();
            holding.unlock();
            show(note.title, note.text);
            holding.lock();
        }
    }
}

}
