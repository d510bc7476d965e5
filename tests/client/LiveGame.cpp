/*
 * Runs one game without pictures for each test and turns journey steps into test failures. Actions
 * such as order(), logIn() and tap() are put together as a line of journey text and go through
 * step(), which reports a fault at the caller's place. Requests are recorded as they reach the
 * server, and sent() filters that record. Faults that no step returned come out in the destructor.
 */
#include "tests/client/LiveGame.h"

#include "engine/scene/Label.h"
#include "rig/Playthrough.h"

#include <stdexcept>

namespace ravo {

// The observer keeps `this` and writes to `_requests`. That list is declared before
// `_playthrough`, so it is destroyed after it and outlives the server.
LiveGame::LiveGame() : _playthrough(std::make_unique<Playthrough>(GameOptions{.app = {.draws = false}})) {
    gameServer().observe(
        [this](const server::Request& request) { _requests.emplace_back(request.command, request.data); });
}

LiveGame::~LiveGame() {
    // The verdict is read here because the members, and the journey with them, are still alive in
    // the destructor's body.
    if (const std::string faults = journey().faults().verdict(); !faults.empty()) ADD_FAILURE() << faults;
}

void LiveGame::step(const std::string& line, Caller caller) {
    if (const std::string fault = journey().step(line); !fault.empty())
        ADD_FAILURE_AT(caller.file_name(), static_cast<int>(caller.line())) << line << ": " << fault;
}

void LiveGame::order(const std::string& text, Caller caller) { step("server " + text, caller); }

void LiveGame::logIn(const std::vector<std::string>& orders, Caller caller) {
    for (const std::string& text : orders) order(text, caller);
    // Whether an account exists decides the step, so the first call logs in and later ones log in
    // again.
    step(_playthrough->account() ? "relogin" : "login", caller);
}

void LiveGame::tap(const std::string& path, Caller caller) { step("tap " + path, caller); }
void LiveGame::expectFault(std::string part) { journey().faults().expect(std::move(part)); }

Node* LiveGame::shown(const std::string& path) const { return findShown(path); }
bool LiveGame::showsText(const std::string& part) const { return textShows(part); }

std::string LiveGame::textOf(const std::string& path) const {
    // A node that is missing or isn't a Label gives an empty text, the same as a label without
    // text.
    const auto* label = dynamic_cast<const Label*>(findShown(path));
    return label ? label->text() : std::string();
}

std::vector<Value> LiveGame::sent(std::string_view command) const {
    std::vector<Value> payloads;
    for (const auto& [name, payload] : _requests)
        if (name == command) payloads.push_back(payload);
    return payloads;
}

server::GameServer& LiveGame::gameServer() { return _playthrough->server(); }
Journey& LiveGame::journey() { return _playthrough->journey(); }

server::Account& LiveGame::account() {
    server::Account* player = _playthrough->account();
    // A reference can't stand for "no player", so a call before logIn() throws.
    if (!player) throw std::logic_error("nobody has logged in");
    return *player;
}

}
