#include "playserver/collections.h"

#include "playserver/amounts.h"
#include "playserver/calls.h"
#include "playserver/gates.h"
#include "playserver/history.h"

namespace playserver
{

Json GetCompletionData(Visit& visit)
{
    Json answer = Accept();
    answer.Set("data"_sym, Collections(visit.world, visit.GetAccount()));
    return answer;
}

// Gives the rewards of one quest, or of all that are completed (-1).
Json ClaimCollectionQuestRewards(Visit& visit)
{
    Account& account = visit.Change();
    Json::List rewards = ClaimQuests(visit.world, account, visit.request.Number("collection_quest_id", -1));
    NoteGifts(visit.world, account, "quest_gifts", rewards);
    Json answer = Accept();
    answer.Set("okay"_sym, !rewards.empty());
    answer.Set("actions"_sym, AmountsAfter(account, rewards, Added::Nothing));
    At(answer, "awarded_items"_sym).Set("loot_details"_sym, std::move(rewards));
    answer.Set("guidequest"_sym, CollectionQuests(visit.world, account));
    TellGates(visit.world, account, answer); // some rewards are pieces for them
    return answer;
}

// A game asks this whenever its journal opens, and doesn't read the answer. So the rewards wait for the page that shows
// them.
Json ClaimAllCollectionQuestRewards(Visit&)
{
    return Accept();
}

Json NoDailyQuests(Visit&)
{
    throw Refusal("There are no daily quests. The wood has errands enough.");
}

Json NoMissions(Visit&)
{
    throw Refusal("Nobody is sent on missions");
}

}
