#pragma once
// Which activities run when: the four-week rotation in res/config/calendar/, and what tests have ordered. It makes
// the `daily_config` block; other features give it their parts. docs/protocol/activities.md.

#include "engine/base/Value.h"

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string_view>
#include <vector>

namespace ravo::server {

class GameServer;
struct Request;

/// One stretch of time in which an activity is on.
struct ActivityRun {
    int id = 0;
    int64_t start = 0, end = 0;
    Value fields;   ///< of its schedule record: tid, dialog, prize_type ...
    int level = 0;  ///< from which a player takes part
};

class Calendar {
public:
    static constexpr int kRotationDays = 28;

    explicit Calendar(const GameServer& server) : _server(server) {}

    // Without a level: for anybody. Without a time: now.
    std::vector<ActivityRun> running(std::optional<int> level = {}, std::optional<double> time = {}) const;
    /// Under any of its ids; nothing while it is off.
    std::optional<ActivityRun> find(std::string_view name, std::optional<int> level = {},
                                    std::optional<double> time = {}) const;

    /// Of a field of what runs; 0 when none has it.
    int64_t largest(std::string_view field, std::optional<int> level = {}, std::optional<double> time = {}) const;

    bool isInRotation(std::string_view name) const;  ///< on any day: it comes again

    // Both go before the rotation. The id need not be one that the registry knows.
    void switchOn(int id, int64_t seconds, Value fields = {});
    void switchOff(int id);

    Value dailyConfig(Request& request) const;
    /// Notes what the player is sent. False when he has been sent the same on this day.
    bool noteSent(int64_t player, const Value& daily_config);
    /// The activities' blocks that he has been sent since his login, each as it will be sent when it has ended.
    Value& blocksSentTo(int64_t player) { return _news[player].sent.blocks; }

    // What a keep-alive told may have been lost with its reply: then the next one tells it again.
    void tellLostNews(const Request& keepalive);  ///< before its parts
    void noteNews(const Request& request);        ///< after each request has told what there is
    void suspectNews(int64_t player);             ///< his connection had broken
    /// False after a new start of the server, until he logs in or reconnects.
    bool knowsNewsOf(int64_t player) const { return _news.contains(player); }
    /// When the day began that the player's screen showed as he sent this: today, or yesterday until he has heard of
    /// the new day. A request may come late, or once more after a break.
    int64_t dayShown(const Request& request) const;

private:
    std::optional<ActivityRun> runInRotation(std::string_view name, std::optional<double> time) const;
    bool isOrderedOn(const ActivityRun& run, std::optional<double> time) const;

    const GameServer& _server;
    std::vector<ActivityRun> _ordered;  // one that has ended keeps its id off

    struct News {
        Value schedule, blocks = Value::map();
        int64_t day = 0;
    };
    struct Told {
        News sent, sentByKeepAlive, heard;
        int64_t keepAlive = 0;  ///< the stamp of the last
        bool isInDoubt = false;
    };
    std::map<int64_t, Told> _news;  // by player
};

/// The calendar as one player has it: activities from his level on.
class PlayersCalendar {
public:
    /// As it is now, or was when he paid for an order: Sale::time.
    explicit PlayersCalendar(const Request& request, std::optional<double> time = {});

    std::vector<ActivityRun> running() const { return _calendar.running(_level, _time); }
    std::optional<ActivityRun> find(std::string_view name) const { return _calendar.find(name, _level, _time); }
    bool isOn(std::string_view name) const { return find(name).has_value(); }
    int64_t largest(std::string_view field) const { return _calendar.largest(field, _level, _time); }

private:
    const Calendar& _calendar;
    int _level;
    std::optional<double> _time;
};

/// Puts a block into a login, a keep-alive or a "status_sync". A client keeps what it is told nothing about: when there
/// is no block any more, the next of these replies brings it once more, as `ended`, else with all its fields empty.
/// `owner` tells features apart that share a key.
void tellBlock(Request& request, Value& reply, const std::string& owner, const std::string& key, Value block,
               const Value& ended = {});

/// For a part of `daily_config`: adds an entry to the lobby's footer, behind the default ones.
void addToLobbyFooter(Value& daily_config, int entry);

}
