#pragma once

#include "playserver/rounds.h"
#include "playserver/world.h"

// Seasons: nearly a quarter of a year each, with quests for the day, the week and the whole season. They bring
// experience, favor and a currency; levels and the currency bring rewards. After the last level each further one is a
// token, and a token is a reward drawn from the bonus tier.
namespace playserver
{

// "season_details" as a client reads it.
Json SeasonDetails(const World&, const Account&);

// The table "season_defines" with the times of this round, for the "defines" of an answer.
void TellSeasonDefines(const World&, Json& defines);

// Sets on the state of a season's challenge set the quests that it offers to the account now: {"random_challenges": …}.
void TellQuests(const World&, const Account&, const Json& challengeSet, const Round&, Json& state);
std::int64_t SecondsToNextDay(const World&, const Round&);
// A bonus quest says for which days of the season it is open: {"bonus": true, "from": 21, "days": 21}.
Round FindBonusTime(const Json& challenge, const Round& season);

// Gives the rewards of a completed quest, and offers the one after it. The actions tell a client of both.
void CompleteQuest(const World&, Account&, const Json& challengeSet, const Json& challenge, Json::List& actions);

// Adds the actions of CompleteQuest again, with the present amounts.
void TellQuestRewards(const World&, Account&, const Json& challengeSet, Json::List& actions);

// Adds actions that tell level, currency and favor of the current season.
void TellProgress(const World&, Account&, Json::List& actions);

// Takes from a save which notices the player has seen.
void TakeSeasons(const World&, const Json& save, Account&);

// Offers another quest in the place of one of the day. False if that was done already.
bool ReplaceDaily(const World&, Account&, std::int64_t slot);

// A pack that brings experience and favor, once a season; nothing where there is none.
const Json& SeasonBoost(const World&);
bool IsSeasonBoosted(const World&, const Account&);
void BoostSeason(const World&, Account&);

// The bonus for converting a season's favor: a hundredth for each level.
double FavorBonusOfSeason(const World&, const Account&, std::int64_t currency);
// Converts favor that was earned when the season was held before. Its level counts, which the new turn begins anew.
void ConvertFavorOfPastTurns(const World&, Account&);

const Json& CurrentSeason(const World&); // nothing between two seasons
const Json& LatestSeason(const World&); // the current one, or the last that has ended
std::int64_t SecondsLeftInSeason(const World&);

// The account's records of seasons
Json& SeasonRecord(const World&, Account&); // of the current one; without one the call is denied
void JoinSeason(const World&, Account&); // playing during a season reaches its first level
Json& ClaimableRecord(const World&, Account&); // of the latest one that the account took part in, or it is denied
bool IsPast(const World&, const Json& season, const Json& record); // the next season has begun
bool HasSeasonPass(const Json& record);
bool HasSeasonPass(const World&, const Account&); // of the current one

}
