/*
 * Boxes are shown by a second process, this same program started again with an option. The game
 * sends each text as a packet over a socket pair, and the child shows them one by one. The child
 * is started at the first text, and again when sending finds it gone. serveMessageBoxes must run
 * before a MessageBoxes is made, as the constructor reads the flag it sets.
 */
#include "engine/platform/MessageBoxes.h"

#include "engine/base/Log.h"
#include "engine/platform/Desktop.h"

#include <SDL.h>
#include <poll.h>
#include <signal.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <string_view>
#include <thread>
#include <utility>

namespace ravo {

namespace {

constexpr std::string_view kServeOption = "--message-boxes";
constexpr size_t kLongestBoxText = 8192;
bool programServesBoxes = false;

/// Ends this process and whatever shows the box for it as soon as the game has closed its end of the line.
void endWithTheGame() {
    // No events are asked for: poll reports a hang-up anyway, and a waiting text does not end the
    // wait.
    pollfd line{.fd = STDIN_FILENO};
    while (::poll(&line, 1, -1) < 0 && errno == EINTR) {
    }
    ::kill(0, SIGKILL);
}

}

bool serveMessageBoxes(int count, char** arguments) {
    programServesBoxes = true;
    if (count != 2 || arguments[1] != kServeOption) return false;
    // The main thread is stuck inside an open box, so another has to watch the line.
    std::thread(endWithTheGame).detach();
    std::string text(kLongestBoxText, '\0');
    for (ssize_t size; (size = ::recv(STDIN_FILENO, text.data(), text.size(), 0)) > 0;)
        if (SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "", text.substr(0, size).c_str(), nullptr) != 0)
            log::warning("no message box can be shown: {}", SDL_GetError());
    return true;
}

MessageBoxes::MessageBoxes() {
    if (programServesBoxes) _server = {"/proc/self/exe", std::string(kServeOption)};
}

MessageBoxes::~MessageBoxes() {
    if (_line >= 0) ::close(_line);
}

void MessageBoxes::show(const std::string& text) {
    if (_server.empty() || (_line >= 0 && send(text))) return;
    if (_line >= 0) ::close(std::exchange(_line, -1));
    int ends[2];
    if (::socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends) != 0) return;
    _line = ends[0];
    // The text may go out before the child reads: it waits in the socket. Our copy of the child's
    // end is closed afterwards, or a dead child would go unnoticed.
    const bool isShown = desktop::start(_server, ends[1]) && send(text);
    ::close(ends[1]);
    if (!isShown) log::warning("no message box can be shown");
}

/// False when the process has ended. What comes while very many boxes wait is left out.
bool MessageBoxes::send(const std::string& text) const {
    const size_t size = std::min(text.size(), kLongestBoxText);
    // A full queue counts as sent, so that show starts no second process.
    return ::send(_line, text.data(), size, MSG_NOSIGNAL | MSG_DONTWAIT) >= 0 || errno == EAGAIN;
}

}
