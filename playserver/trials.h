#pragma once

#include "playserver/world.h"

// The trials: up to five accounts of this server against one boss, for seven short days. The campaign is kept with the
// account that opened it, its host; the others know whose it is.
//
// A player's rate is what the client reckons it to be: the orders of magnitude of the damage done in the adventure of
// his role today and the bonuses of his errands, times what heroes and potions add. At the end of a day it counts as if
// it had been so since the morning.
namespace playserver
{

// Whether the account has found the way up: by an adventure whose number the client knows.
bool HasOpenedTrials(const Account&);

// "trials_data" as a client reads it.
Json TrialsData(const World&, const Account&);

// The campaign in which the account plays, as it is now; nothing where there is none.
Json CampaignOf(const World&, const Account&);

// Changes the campaign, and writes it to the host's account if that is another one. The account must have a campaign.
void ChangeCampaign(World&, Account&, const std::function<void(Json& campaign)>& change);

std::int64_t SeatOf(const Json& campaign, std::int64_t account); // in "players"; -1: none
bool IsRunning(const Json& campaign);
bool IsOver(const Json& campaign);
std::int64_t SecondsLeftInTrials(const World&, const Json& campaign); // 0 while it isn't running

// The hero whom the account has sent up the mountain; no party can use him. 0: none.
std::int64_t HeroOnTheMountain(const World&, const Account&);

// The rewards of a campaign that is over: always points, and a click skin for the first win in a role (0: none).
double PointsOf(const World&, const Json& campaign);
std::int64_t KeepsakeOf(const World&, const Account&, const Json& campaign);

void DrinkInTrials(Json& campaign, const Json& potion, std::int64_t count); // all players hit harder, also who is away
void SayInTrials(const World&, Json& campaign, std::int64_t seat, std::string message);

// Makes the campaign, with the account as host, or takes a seat in somebody else's.
void OpenCampaign(const World&, Account&, const Json& difficulty, bool isPrivate, bool startsItself);
void JoinCampaign(World&, Account&, std::string_view key);

// A guest's payments and refunds are written into the campaign, and then settled in his own account: SettleFlasks gives
// and takes all that is still open. Tokens are those of the difficulty: {"normal": 1}.
enum class Flasks : std::uint8_t { Paid, Back };
void WriteFlasks(Json& campaign, std::int64_t guest, const Json& tokens, Flasks);
// Writes the potions that a guest gives, which are settled in the same way. `request` is the client's number of the
// call: false if it has written them before.
bool WritePotions(Json& campaign, std::int64_t guest, std::int64_t potion, std::int64_t count, std::int64_t request);
bool HasOpenFlasks(const World&, const Account& guest);
void SettleFlasks(const World&, Account& guest);

// After a campaign one can't begin or join another for a while. Returns the seconds that are left.
void RestFromTrials(const World&, Account&);
std::int64_t RestLeft(const World&, const Account&);

// Whether the account can play this adventure now: that of its role, while the campaign runs.
bool IsOfTrialsRole(const World&, const Account&, std::int64_t adventure);

// Tells the campaign of the damage that a party has done for it.
enum class Run : std::uint8_t { GoesOn, Ends };
void ReportTrialsDamage(World&, Account&, const Party&, Run);

// The names that the account is offered for the trials, one after the other.
std::string SuggestedName(const Account&);

// The account's own record: its name, tokens, and whose campaign it plays.
Json& TrialsRecord(Account&);

}
