#pragma once

#include "playserver/world.h"

// The account's journal: what was opened, bought, earned and spent.
namespace playserver
{

// As clients number them. A client reads the info of each in its own form.
enum class Entry : std::int32_t {
    OpenChests = 0,
    Reset = 1,
    Buy = 3,
    RedeemCode = 6,
    UsePotion = 17,
    BossLoot = 18,
    BuyFamiliar = 20,
    SpendGems = 28,
    ComeBack = 45,
    Receive = 50,
};

// Adds an entry; the oldest of many is forgotten. Party 0 stands for the whole account.
void Note(const World&, Account&, Entry, Json info, std::int64_t party = 0);

// Gems that were spent since there were so many.
void NoteGems(const World&, Account&, const Json& before);

// Gems and chests: {"red_rubies_before": 5, "total_red_rubies": 8, "chest_changes": {"1": {"before": 0, "after": 2}}}
Json GainsSince(const Json& before, const Json& after);

// What a reset brought to an account whose details were these.
void NoteReset(const World&, Account&, const Json& before, std::int64_t party);

// What came for nothing. The text's key says why.
void NoteGifts(const World&, Account&, std::string_view textKey, const Json::List& gifts);

// {"before": 7, "after": 5}
Json FromTo(const Json& before, const Json& after);

// One page of the newest entries of these kinds (all, when there are none), with the server's date. Pages count from 1;
// an empty one is the last.
Json HistoryPage(const World&, const Account&, const Json& kinds, std::int64_t page);

}
