#pragma once

#include "playserver/world.h"

// Sets of challenges: those of patrons, seasons and events. They run in rounds, each with new counters.
namespace playserver
{

// Clients count the times of a set from now, or as Unix time if they ask so.
enum class Times : std::uint8_t { FromNow, Unix };

// The table "challenge_set_defines" with the times of this round, for the "defines" of an answer.
void TellChallengeDefines(const World&, Times, Json& defines);

// The account's progress: "challenge_sets".
Json::List ChallengeSets(const World&, const Account&);

// The ids of those that the account has completed in this round; quests of one day only today.
Json::List CompletedChallenges(const World&, const Account&, const Json& set);

// Takes the progress of a save, and gives the rewards of what was completed. `actions` tell the client of them.
void TakeChallenges(const World&, const Json& save, Account&, Json::List& actions);

// Adds the progress of a party in the background, by counter: {"challenge_5_12_1": {"value": 3, "func": 1}}. The
// functions are the client's: 0 replaces, 1 adds, 2 keeps the larger value. With `sets`, only to those that this list
// of a save names.
void AddToChallenges(const World&, const Json& changes, Account&, Json::List& actions, const Json* sets = nullptr);

// Tells a client that missed the answer to these changes the account's amounts of everything that their challenges may
// have given.
void TellChallengeRewards(const World&, const Json& changes, Account&, Json::List& actions);

}
