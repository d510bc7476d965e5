#pragma once
// Where a player's prizes wait when what has won them is over: an activity's run, a season, a day. His inbox offers
// them, each source as one gift, until he has collected them.
//
//   Owed(request, "valentine_pass").add(prize);
//
// The debts of an activity come here by themselves: see ActivityFeature::owes. A feature with seasons of its own adds
// what its player has not collected when it ends one. The record "owed": {<source>: [{prize, shown, activity}]}.

#include "server/Request.h"

namespace ravo::server {

class Owed {
public:
    /// `source` is an activity's name, or that of a feature which the inbox of the client knows.
    /// `activity` is the one that the player has seen, where several share the source's record.
    Owed(Request& request, std::string source, std::string_view activity = {})
        : _request(request), _source(std::move(source)), _activity(activity) {}

    /// One that is worth nothing is left out. `shown` is what a popup that is still open asks for it with: see take.
    void add(const Value& prize, const Value& shown = {});
    Value take(const Value& shown);  ///< not granted yet; none when it doesn't wait
    /// The prize that the inbox shows: amounts are added up. None when nothing waits.
    Value shown() const;
    std::string activity() const;  ///< whose name and picture the gift has: those of the oldest prize
    Value collect();  ///< grants what is shown, and returns it as Request::grant does; refuses when nothing waits

    // The results in an activity's record (WaitingResult) come and go with what the client was told of them, so that a
    // popup which was open when the run ended still gets its prize.
    void takeResults(Value& state);
    void lendResults(Value& state);

    static std::vector<std::string> sources(Request& request);  ///< of whatever waits for him

private:
    void push(Value entry);
    Value& entries() { return _request.record(kRecord).edit(_source); }
    void tidy();
    static constexpr const char* kRecord = "owed";

    Request& _request;
    std::string _source, _activity;
};

}
