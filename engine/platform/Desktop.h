#pragma once
// What the desktop does for us. Inside engine/platform only.

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace ravo::desktop {

bool hasDisplay();
/// Starts a program that nobody has to wait for. No shell sees the command. The program inherits no file and no port,
/// only `input` as its standard input. False: it could not be started.
bool start(const std::vector<std::string>& command, int input = -1);
bool openInBrowser(const std::string& url);  ///< false: no browser could be started
/// Call before starting a thread that uses D-Bus: GLib deadlocks when two threads register its types at once.
void registerBusTypes();

/// Shows notifications when they are due, from a thread of its own: the desktop may be slow to answer.
class Notifier {
public:
    Notifier();
    ~Notifier();  ///< what is not yet due is never shown
    void add(const std::string& title, const std::string& text, double delay);
    void clear();
    bool reachesPlayer() const { return _reachesPlayer; }  ///< false until the desktop has answered

private:
    using Time = std::chrono::system_clock::time_point;  // the steady clock stands still while the computer sleeps
    struct Note {
        std::string title, text;
    };
    void run();
    std::mutex _lock;
    std::condition_variable _changed;
    std::multimap<Time, Note> _due;
    bool _stopping = false;
    std::atomic<bool> _reachesPlayer = false;
    std::thread _thread;
};

}
