#pragma once

#include "playserver/world.h"

// The account's journal: what was opened, bought, earned and spent.
namespace playserver
{

constexpr std::int64_t gemGraphic = 557;

// Kinds of entries, with the clients' numbers. The info of each has a form of its own.
enum class Entry : std::int32_t {
    Chests = 0, // opened, or bought with a currency of the game
    Reset = 1,
    Buy = 3,
    RedeemCode = 6,
    UsePotion = 17,
    BossLoot = 18,
    BuyFamiliar = 20,
    SpendGems = 28,
    ClaimTrial = 37,
    ComeBack = 45,
    Receive = 50,
};

// Adds an entry; the oldest of many is forgotten. Party 0 stands for the whole account.
void Note(const World&, Account&, Entry, Json info, std::int64_t party = 0);

// Adds an entry for the gems that were spent since the account had `before`.
void NoteGems(const World&, Account&, const Json& before);

// Gems and chests: {"red_rubies_before": 5, "total_red_rubies": 8, "chest_changes": {"1": {"before": 0, "after": 2}}}
Json GainsSince(const Json& before, const Json& after);

// Adds an entry for the gains of a reset. `before`: the account's details before it.
void NoteReset(const World&, Account&, const Json& before, std::int64_t party);

// Adds an entry for gifts, if the journal can show any of them. The text's key says why they came.
void NoteGifts(const World&, Account&, std::string_view textKey, const Json::List& gifts);

// {"before": 7, "after": 5}
Json FromTo(const Json& before, const Json& after);

// One page of the newest entries of these kinds (all, when there are none), with the server's date. Pages count from 1;
// an empty one is the last.
Json HistoryPage(const World&, const Account&, const Json& kinds, std::int64_t page);

}
