/*
 * Puts the built-in server, the game and a journey together, and adds the steps that command the
 * server and compare balances. play() runs a file, then the "expect ledger" step unless "skip
 * ledger" was played, and last asks the fault watch for its verdict. The first fault found is the
 * one returned.
 */
#include "rig/Playthrough.h"

#include "rig/Balances.h"
#include "rig/GameSteps.h"
#include "rig/PlayerSteps.h"
#include "rig/ScreenRecord.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

namespace ravo {

namespace {

constexpr double kLedgerPatience = 10;  // seconds for replies, flights and rolling counters to arrive

// `first` may be at most the number of words; at that number the text is empty.
std::string wordsFrom(const StepWords& words, int first) {
    return fmt::format("{}", fmt::join(words.begin() + first, words.end(), " "));
}

/// Whether the zips among the files that were asked for are those of these packages, or "nothing" was asked for. With
/// "..." at the end there may be others.
std::string compareFetched(const std::vector<std::string>& files, std::vector<std::string> packages) {
    // std::erase returns how many it took out, so the marker is noted and is no longer in the list
    // when packages are looked up.
    const bool allowsOthers = std::erase(packages, "...") > 0;
    const std::string all = wordsFrom(files, 0);
    // The joined list is itself the fault: empty when no file at all was asked for, zip or not.
    if (packages == std::vector<std::string>{"nothing"}) return all;
    // For the package "wheel", "res/wheel_3.zip" fits and "res/bigwheel_3.zip" does not, because
    // the slash has to stand right before the name.
    const auto isOf = [](const std::string& file, const std::string& package) {
        return file.ends_with(".zip") && file.find("/" + package + "_") != file.npos;
    };
    for (const std::string& package : packages)
        if (std::ranges::none_of(files, [&](const std::string& file) { return isOf(file, package); }))
            return package + " was not fetched; " + all;
    if (allowsOthers) return {};
    for (const std::string& file : files)
        if (file.ends_with(".zip") &&
            std::ranges::none_of(packages, [&](const std::string& package) { return isOf(file, package); }))
            return file + " was fetched too";
    return {};
}

}

Playthrough::DataFolder::DataFolder(std::string& dataDir) {
    // `temporary` stays empty for a named folder. The destructor then deletes nothing.
    if (!dataDir.empty()) return;
    temporary = std::filesystem::temp_directory_path() / "ravo-journey-XXXXXX";
    // mkdtemp writes the real name over the X's, so `temporary` holds the folder that exists only
    // after this call.
    if (!mkdtemp(temporary.data())) throw std::runtime_error("can't make a folder like " + temporary);
    dataDir = temporary;
}

Playthrough::DataFolder::~DataFolder() {
    // With an error code remove_all does not throw for a file it can't delete; an exception
    // leaving a destructor would end the program.
    std::error_code ignored;
    if (!temporary.empty()) std::filesystem::remove_all(temporary, ignored);
}

// Members are made in the order in which the class declares them. The folder comes first because
// it writes its path into options.app.dataDir, which the server and the game are then given. They
// are destroyed in reverse, so the folder is removed after both are gone.
Playthrough::Playthrough(GameOptions options, std::string pictureFolder)
    : _folder(options.app.dataDir),
      _server(options.app, false, _folder.temporary.empty()),
      _game(_server.with(options)),
      _journey(_game, _faults, std::move(pictureFolder)) {
    addGameSteps(_journey);
    addPlayerSteps(_journey);
    addServerSteps();
    addLedgerSteps();
}

server::Account* Playthrough::account() { return server().accounts().find(User::getInstance().user_id); }

std::string Playthrough::play(const std::string& file) {
    if (std::string fault = _journey.play(file); !fault.empty()) return fault;
    std::string fault = _endsOnLedger ? _journey.step("expect ledger") : "";
    if (fault.empty()) fault = _faults.verdict();
    return fault.empty() ? fault : file + ": at the end: " + fault;
}

void Playthrough::addServerSteps() {
    // Only the word "server" is dropped: "server level 30" reaches the server as "level 30".
    _journey.addStep("server", [this](const StepWords& words) {
        return server().command(wordsFrom(words, 1)) ? "" : "the built-in server does not know that";
    });
    _journey.addStep("server clock", [this](const StepWords& words) {
        if (!server().command(wordsFrom(words, 1))) return "server clock SECONDS";
        if (!account()) return "";
        potp().send(KEEP_ALIVE, Value::map());  // its reply sets the client's clock
        // Gives the reply time to arrive within this step.
        app().play(0.1);
        return "";
    });
    _journey.addStep("server packages", [this](const StepWords& words) {
        return _server.web->packages().command(wordsFrom(words, 2)) ? "" : "packages don't come that way";
    });
    _journey.addStep("expect fetched", [this](const StepWords& words) {
        return compareFetched(_server.web->packages().takeAsked(), {words.begin() + 2, words.end()});
    });
}

void Playthrough::addLedgerSteps() {
    _journey.addStep("expect coins", [this](const StepWords& words) -> std::string {
        if (words.size() != 3 || words[2] != "match") return "expect coins match";
        if (!account()) return "nobody has logged in";
        const double client = User::getInstance().coins;
        // book() keeps a balance within 2^53, up to which a double holds every whole number, so ==
        // needs no tolerance.
        const auto booked = static_cast<double>(account()->balance());
        return client == booked ? "" : fmt::format("the client has {:.0f}, the server {:.0f}", client, booked);
    });
    _journey.addStep("expect ledger", [this](const StepWords&) {
        // The result of waiting is dropped on purpose: the difference is taken afresh below, so
        // that a fault tells what differs and not just that time ran out.
        _journey.waitFor(kLedgerPatience, "the balance", [this] { return balanceDifference(server()).empty(); });
        return balanceDifference(server());
    });
    _journey.addStep("skip ledger", [this](const StepWords& words) {
        _endsOnLedger = false;
        // The reason must arrive as one word, hence the quotes in the hint.
        return words.size() == 3 ? "" : "skip ledger \"WHY\"";
    });
    _journey.addStep("expect login-same", [this](const StepWords&) { return compareWithLogin(_journey); });
}

}
