#pragma once
// The controllers of the challenge games: which exist, which one the hub has adopted, and the replies that are kept for
// them until they run.

#include "engine/base/Value.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

namespace ravo {

class BActivityCtl;

class ChallengeGames {
public:
    ~ChallengeGames();
    void reset();

    /// Registers a controller under a game's `ctl`. It is made when the game first starts, and kept for the run.
    using Maker = std::function<std::unique_ptr<BActivityCtl>()>;
    void add(std::string ctl, Maker make);
    BActivityCtl* find(std::string_view bTag) const;  ///< null until it has been made
    BActivityCtl* adopted() const { return _adopted; }

    /// Starts the open game, once for its present packages. The lobby's entrance calls it whenever it finds them.
    void onResourceDownloaded(std::string_view bTag);
    void restartForNewSeason();
    bool startChosen();  ///< false when the open game has no controller
    void markUnloaded(std::string_view bTag) { _loaded.erase(std::string(bTag)); }
    void drop(std::string_view bTag);  ///< another game has opened

    /// The last reply of each command that carried a game's record.
    void saveBackupMessage(std::string_view bTag, std::string_view cmd, const Value& message);
    void patchBackupMessages(std::string_view bTag, std::string_view field, const Value& value);

private:
    enum class Start { NewSeason = 1, Downloaded = 2, Chosen = 3 };
    bool start(Start why);
    BActivityCtl* make(std::string_view bTag);
    void replayBackups(const std::string& bTag, Start why);

    std::map<std::string, Maker> _makers;
    std::map<std::string, std::unique_ptr<BActivityCtl>> _controllers;
    BActivityCtl* _adopted = nullptr;
    std::set<std::string> _loaded;
    Value _backups;  // tag -> command -> reply
};

}
