#pragma once
// A player's seasonal challenge, and the parts that server/features/Challenge.cpp is made of.
// docs/protocol/challenge.md.

#include "server/Feature.h"

namespace ravo::server::challenge {

/// Settles a season that is over, adds what he is owed, and begins the next one.
void endSeasonWhenOver(Request& request);
/// His record "challenge", brought up to date: a season that is over has been settled, and the next one begun.
Value& currentRecord(Request& request);
Value& currentRecord(GameServer& server, Account& player);  ///< for orders
/// Settles the running season and begins the one of that number. What the player has not collected gathers in the
/// record's `owed`, and leaves it with his next request.
void beginSeason(const GameServer& server, Value& record, int season);

/// A prize that is written down for bets of 5,000, at those of his latest request.
int64_t atLatestBets(const Value& record, int64_t coins);
void addToField(Value& record, std::string_view field, int64_t amount);
/// Adds a prize's amounts to those of another.
void addToPrize(Value& sum, const Value& prize);

void addGame(Feature& feature);
Value dueDashes(const Value& record);  ///< the prizes of dashes that wait
void addTokenVideo(Commands& commands);
void chooseGame(const GameServer& server, Value& record, const Value& key);
void showGame(Request& request, Value& reply);  ///< the chosen game's record and dash
void addBoosterDeal(Feature& feature);
void addLeague(Feature& feature);
void settleLeague(const GameServer& server, Value& record);
int leaguePlace(const Value& record);  ///< from 1; 0 until he has scored
void addLootStore(Feature& feature);
void addPowerBar(Feature& feature);
Value grantPowerBar(Request& request, Value& record);  ///< a normal game; returns its status
void addRebates(Commands& commands, Feature& feature);
int takeRebates(Value& record, int64_t wanted = 0);  ///< 0: all that wait. Returns their tokens
void showRebates(Request& request, Value& reply);

}
