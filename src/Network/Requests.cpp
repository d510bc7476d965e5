/*
 * Keeps a table of requests and brings each caller its outcome, whether from a reply, a time-out
 * or a lost connection. send() files an entry under a running id and passes the command to the
 * socket, which reports the stamp back through onSent(). deliver() later finds the entry by stamp
 * and command. Timers and connection events end up in finish() as well, which looks the id up
 * again, so an outcome that comes too late finds nothing to do.
 */
#include "src/Network/Requests.h"

#include "engine/base/Guard.h"
#include "engine/scene/Input.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Network/Socket.h"
#include "src/UI/libUI.h"

#include <algorithm>
#include <vector>

namespace ravo {

void sendRequest(std::string_view command, Value payload, const RequestOptions& options, AnswerCall then) {
    requests().send(command, std::move(payload), options, std::move(then));
}

Requests::~Requests() {
    for (auto& [id, request] : _pending) request.then.drop();
}

void Requests::send(std::string_view command, Value payload, const RequestOptions& options, AnswerCall then,
                    Watcher watcher) {
    const int id = ++_lastId;
    const bool isConnected = potp().isConnected();
    const bool isCovered = isConnected && (options.modal || (options.modalForTap && app().input().isTelling()));
    // The entry must be in place before the socket gets the command, because it may call onSent()
    // while send() is still running.
    _pending[id] = {.question = {std::string(command), payload},
                    .modal = isCovered,
                    .resend = options.resend,
                    .interrupted = !isConnected,
                    .then = std::move(then),
                    .watcher = std::move(watcher)};
    if (isCovered) libUI::showLoading();
    potp().send(command, std::move(payload), options.resend, [this, id](int64_t stamp) { onSent(id, stamp); });
    if (isConnected || options.resend)
        finishLater(id, options.timeout, Answer::Outcome::TimedOut);
    else
        finishLater(id, 0, Answer::Outcome::ConnectionLost);
}

bool Requests::isWaiting(std::string_view command, const std::optional<Value>& payload) const {
    const auto isMeant = [&](const Question& each) {
        return (command.empty() || each.command == command) && (!payload || each.payload == *payload);
    };
    const auto isAnnounced = [&](const auto& each) {
        const auto question = each.lock();
        return question && isMeant(*question);
    };
    // Coins in flight hold no other page: they count only when asked for by name.
    return (!command.empty() && std::ranges::any_of(_announced, isAnnounced)) ||
           std::ranges::any_of(
               _pending, [&](const auto& entry) { return entry.second.waiting && isMeant(entry.second.question); });
}

std::shared_ptr<void> Requests::announce(std::string command, Value payload) {
    std::erase_if(_announced, [](const auto& each) { return each.expired(); });
    auto token = std::make_shared<Question>(Question{std::move(command), std::move(payload)});
    _announced.push_back(token);
    return token;
}

void Requests::onSent(int id, int64_t stamp) {
    const auto found = _pending.find(id);
    // A caller may have been given its outcome while the command was still held back, and its
    // entry is gone by the time it goes out.
    if (found == _pending.end()) return;
    if (stamp == Socket::kDropped) return finish(id, {Answer::Outcome::ConnectionLost, {}});
    found->second.stamp = stamp;
    if (found->second.watcher.sent) found->second.watcher.sent(stamp);
}

bool Requests::deliver(std::string_view command, int64_t stamp, const Answer& answer,
                       const std::function<void()>& route) {
    const auto found = std::ranges::find_if(_pending, [&](const auto& entry) {
        return entry.second.stamp == stamp && entry.second.question.command == command;
    });
    if (found == _pending.end()) {
        route();
        return false;
    }
    // The watcher and the route may send or end requests, so only the id is carried past them.
    const int id = found->first;
    const bool isHeard = found->second.then || found->second.watcher.answered;
    found->second.waiting = false;
    // Taking the watcher out also lets finish() erase the entry, which it keeps for as long as a
    // watcher waits.
    if (const auto answered = std::exchange(found->second.watcher, {}).answered)
        guard(command, [&] { answered(answer); });
    route();
    finish(id, answer);
    return isHeard;
}

void Requests::onConnectionLost() {
    // The ids are collected first: finish() erases entries and runs callers, which may add new
    // ones, so it can't be called while walking the map.
    std::vector<int> ids;
    for (auto& [id, request] : _pending) {
        request.interrupted = true;
        uncover(request);  // the player may have to tap RETRY
        if (!request.resend) ids.push_back(id);
    }
    for (const int id : ids) finish(id, {Answer::Outcome::ConnectionLost, {}});
}

void Requests::onLogin(int64_t stamp) {
    std::vector<int> ids;
    for (const auto& [id, request] : _pending)
        if (request.waiting && request.stamp > 0 && request.stamp < stamp) ids.push_back(id);
    for (const int id : ids) finish(id, {Answer::Outcome::ConnectionLost, {}});
}

void Requests::finishLater(int id, double seconds, Answer::Outcome outcome) {
    timers().addCallFunc(
        std::to_string(id), seconds,
        [this, id, seconds, outcome] {
            const auto found = _pending.find(id);
            if (found != _pending.end() && found->second.resend) {
                // Takes the old flag and notes whether the line is still down. With a time-out of
                // 15 s and a break at 10 s that is mended at 12 s, the timer at 15 s starts
                // another 15 s, and the one at 30 s ends the request.
                if (std::exchange(found->second.interrupted, !potp().isOnline()))
                    return finishLater(id, seconds, outcome);
            }
            finish(id, {outcome, {}});
        },
        this);
}

void Requests::uncover(Pending& request) {
    if (!std::exchange(request.modal, false)) return;
    // The indicator is shared, so it goes when the last modal request has let go of it.
    if (std::ranges::none_of(_pending, [](const auto& entry) { return entry.second.modal; })) libUI::hideLoading();
}

/// Tells the caller, the first time. Only a request that is still watched stays listed.
void Requests::finish(int id, const Answer& answer) {
    const auto found = _pending.find(id);
    if (found == _pending.end()) return;
    Pending& request = found->second;
    const std::string command = request.question.command;
    const AnswerCall then = std::move(request.then);
    uncover(request);
    request.waiting = false;
    // With a watcher the entry stays, so that a reply after the time-out can still find it.
    // Otherwise it goes before the caller runs, who may send again; the command and the call were
    // moved out of it for that reason.
    if (!request.watcher.answered) _pending.erase(found);

    guard(command, [&] { then(answer); });
}

}
