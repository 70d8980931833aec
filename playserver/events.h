#pragma once

#include "playserver/world.h"

// Special events. They come again and again, each time with new tokens; what was completed and unlocked stays.
namespace playserver
{

// "event_details" and what belongs to it, as a client reads them.
void TellEvents(const World&, const Account&, Json& details);

bool IsEventOn(const World&, std::int64_t event);
std::int64_t SecondsLeftInEvent(const World&, std::int64_t event); // 0 while it isn't on

// Whether the adventure belongs to an earlier year of an event that the player hasn't opened. It is hidden then.
bool IsOfLockedYear(const World&, const Account&, std::int64_t adventure);

// The account's record of an event's latest run, made if need be, and the tokens in it.
Json& EventRecord(const World&, Account&, std::int64_t event);
Json& EventTokens(const World&, Account&, std::int64_t event);

// Gives the tokens of the last `seconds`, in which nobody played: a twentieth of those of play.
void GatherTokensAway(const World&, Account&, std::int64_t seconds);
// Those that the player hasn't been told of, by event: {"1": 96}
Json TokensFromAway(const World&, const Account&);
void ForgetTokensFromAway(Account&);

// Takes what a save tells of the events: tokens and gems that were found. Adds an action that confirms the gems, since
// a client can spend only those that the server has counted.
void TakeEvents(const World&, const Json& save, Account&, Json::List& actions);

// Gives the gems of an emergence's challenge. Returns the action that tells a client of them.
Json AwardGems(const World&, Account&, std::int64_t challengeSet, double amount);

// Remembers that all challenges of a day of the emergence are completed. The first day is 1.
void CompleteEmergenceDay(const World&, Account&, std::int64_t challengeSet, std::int64_t day);

// Sets on an answer whether an event has years to open, which are open and what the next one costs.
void TellYears(const Json& event, const Account&, Json& answer, Json& userData);

}
