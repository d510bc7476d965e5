#pragma once
// Plays each command of a feature on a good line and on a bad one: repeated, cut before and after the server, and
// answered with nonsense. The routes must hear each reply once, and the balances must end on the ledger.

#include "tests/client/LiveGame.h"

#include <functional>

namespace ravo {

struct CommandRow {
    std::string command;
    std::vector<std::string> orders;  ///< to the server, before each login: they make the command possible again
    std::function<void()> send;       ///< as the feature does it
    std::vector<std::string> fields;  ///< all that its payload holds
    bool resend = true;               ///< false for what may be lost with the line
    /// After the reply: checks the feature's state and collects its popups. What stays open gets the back key.
    std::function<void()> finish;
};

class CommandWalk : public LiveGame {
protected:
    void walkCommands(const std::vector<CommandRow>& rows);

private:
    /// Logs in, sends the command under that fault, and returns the replies that its routes heard.
    std::vector<Value> exchange(const CommandRow& row, const std::string& fault);
    void expectSettled(const CommandRow& row, const std::vector<Value>& replies);
    void pushNonsense(const std::string& command, const Value& reply);
};

}
