#pragma once

#include "playserver/world.h"

// The objectives and rewards of adventures, and their beginning and end.
namespace playserver
{

// Whether the account may start it.
bool IsAvailable(const World& world, const Account& account, const Json& adventure);

// Whether the player doesn't even hear of it: an event's year that is locked, another player's role in the trials.
bool IsHidden(const World& world, const Account& account, const Json& adventure);

// Whether patrons pay for it. The trials' first adventure is never done for one: the client forbids it.
bool IsForPatrons(const Json& adventure);

// The campaign whose next adventure brings a further party; 0 when the account has them all.
std::int64_t CampaignForAnotherParty(const World& world, const Account& account);

// Whether the party has done what its adventure asks.
bool IsObjectiveMet(const World&, const Json& adventure, const Party& party);

// A party keeps the area that it had to complete when it began, even if a new version asks for a later one. The client
// only knows the later one. Returns whether the party has met its objective by the earlier.
bool IsMetByEarlierGoal(const World&, const Party& party);
// Parties that began before this was noted get the areas of `earlier_goal.json`.
void KeepEarlierGoals(const World&, Account&);

// The id under which line-ups for this adventure are kept: its campaign's, or its own if it has a formation of its own.
std::int64_t FormationCampaign(const Json& adventure);

// Books rewards, and adds to `given` what the player is told of them: {"chests": {"1": 2}, "red_rubies": 50}.
void GiveRewards(const World& world, const Json& rewards, Account& account, Json& given);

// Puts the party at the first area, with its first hero at level 1. The party's patron must be set before.
void BeginAdventure(const World& world, Account& account, Party& party, const Json& adventure);

// Ends the party's run: books what it earned, sends its heroes home. Returns the details for the player.
Json EndAdventure(const World& world, Account& account, Party& party);

// Parties whose adventure went with an earlier version leave it, with the favor that they have earned there.
void LeaveLostAdventures(const World& world, Account& account);

// Ends the party's run without any of this.
void LeaveAdventure(const World& world, Account& account, Party& party);

// Takes the hero out of the formation and the seat that his party has for him.
void LeaveParty(Account& account, const Json& hero);

// How far the account is in a campaign.
Json CampaignProgress(const World& world, const Account& account, const Json& campaign);

// The rates by which gold becomes reset currency.
struct ResetRates {
    double goldGrowth = 2.0;
    double currencyGrowth = 1.25;
    double first = 163840; // gold that earns the first unit
};
// `gold` is a number, or a text like "1.5e400" that no double could hold.
double ResetCurrency(const Json& gold, const ResetRates& rates = {});

// The hero that the party's runs begin with.
std::int64_t FirstHero(const World& world, const Account& account, const Party& party);

}
