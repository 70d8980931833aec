#pragma once

#include "playserver/rounds.h"
#include "playserver/world.h"

// Seasons: a quarter of a year each, with quests for the day, the week and the whole season. They bring experience,
// favor and a currency; levels and the currency bring rewards. After the last level each further one is a token, and a
// token is a reward drawn from the bonus tier.
namespace playserver
{

// "season_details" as a client reads it.
Json SeasonDetails(const World&, const Account&);

// The table "season_defines" with the times of this round, for the "defines" of an answer.
void TellSeasonDefines(const World&, Json& defines);

// What a season's challenge set offers to the account now, set on its state: {"random_challenges": …}.
void TellQuests(const World&, const Account&, const Json& challengeSet, const Round&, Json& state);
std::int64_t SecondsToNextDay(const World&, const Round&);
// A bonus quest says for which days of the season it is open: {"bonus": true, "from": 21, "days": 21}.
Round FindBonusTime(const Json& challenge, const Round& season);

// The rewards of a completed quest, and what is offered after it. The actions tell a client of them.
void CompleteQuest(const World&, Account&, const Json& challengeSet, const Json& challenge, Json::List& actions);

// Which notices the player has seen.
void TakeSeasons(const World&, const Json& save, Account&);

// Offers another quest in the place of one of the day. False if that was done already.
bool ReplaceDaily(const World&, Account&, std::int64_t slot);

// What a reward holds, as a client reads loot. Nothing if it can't be had now.
std::optional<Json::List> BuyReward(const World&, Account&, std::int64_t reward);
// Draws so many rewards for tokens; their ids. Or denies the call.
std::vector<std::int64_t> RedeemTokens(const World&, Account&, std::int64_t count, Json::List& loot);

const Json& CurrentSeason(const World&); // nothing between two seasons
bool HasSeasonPass(const World&, const Account&); // of the current one
std::int64_t SecondsLeftInSeason(const World&);
Json& SeasonRecord(const World&, Account&); // of the current season; without one the call is denied

}
