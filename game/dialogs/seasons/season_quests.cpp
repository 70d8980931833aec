/*
 * Answers the dialog's questions about a season by filtering the user's data anew on each call;
 * nothing is stored here. A kind of quests leads to Daily, Bonus or Tiers, which select and order
 * the offered ones, while finished ones come from the history and are matched back to their quests
 * by ID. A season without data gives empty lists and zero counts, so callers needn't check for it.
 */
#include "game/dialogs/seasons/season_quests.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "game/defs/progress/bonus_challenge_group.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/progress/season_challenge_history_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/stats/challenge_set.h"

#include <map>

namespace game
{

namespace
{

const ChallengeSet* SetOf(std::int32_t seasonID)
{
    return UserData::Instance().SeasonsHandler().GetChallengeSetForSeason(seasonID);
}

// The map gives the quests in slot order, whatever order they are visited in. If two active quests
// had the same slot, the one visited last would stay.
std::vector<Ref<ChallengeDef>> Daily(const ChallengeSet& set)
{
    std::map<std::int32_t, Ref<ChallengeDef>> bySlot;
    for (const auto& [id, quest] : set.ChallengesByID)
        if (quest->IsActiveSeasonDailyChallenge)
            bySlot[quest->SeasonDailySlotID] = quest;
    std::vector<Ref<ChallengeDef>> found;
    for (const auto& [slot, quest] : bySlot)
        found.push_back(quest);
    return found;
}

std::vector<Ref<ChallengeDef>> Bonus(const ChallengeSet& set, Symbol name)
{
    const BonusChallengeGroup* const group = set.BonusChallengeGroupsByName.Get(name);
    if (!group)
        return {};
    const std::vector<ChallengeDef*> active = group->ActiveChallenges();
    // Quests A, B and C with 100, 50 and 100 seconds left become C, B, A here, and the stable sort
    // makes B, C, A of them.
    std::vector<Ref<ChallengeDef>> found(active.rbegin(), active.rend()); // quests that end together: the newest first
    std::ranges::stable_sort(
        found, {}, [](const Ref<ChallengeDef>& quest) { return quest->BonusData()->TimeToEnd.TimeRemaining(); });
    return found;
}

// Seasonal quests and milestones come in groups of several tiers.
std::vector<Ref<ChallengeDef>> Tiers(const ChallengeSet& set, SeasonChallengeType type)
{
    // Sorted by group and then by place in it, so tiers come out in order and rbegin() is the last
    // one.
    std::map<std::int32_t, std::map<std::int32_t, Ref<ChallengeDef>>> groups;
    for (const auto& [id, quest] : set.ChallengesByID)
        if (quest->GetSeasonChallengeType() == type)
            groups[quest->IdData().GroupID][quest->IdData().GroupIndex] = quest;
    std::vector<Ref<ChallengeDef>> found;
    for (const auto& [group, tiers] : groups)
        for (const auto& [tier, quest] : tiers) {
            const bool isOpen = type == SeasonChallengeType::Weekly ? quest->IsActiveSeasonalChallenge
                                                                    : quest->IsActiveMilestoneChallenge;
            // A finished milestone stays in the list through its last tier: of three complete
            // tiers, none of them active, just the third is kept. Seasonal quests have no such
            // exception and are listed while active.
            const bool isFinished = type == SeasonChallengeType::Milestone && tier == tiers.rbegin()->first;
            if (isOpen || (isFinished && quest->Complete))
                found.push_back(quest);
        }
    return found;
}

}

bool SeasonQuestTypeKey::IsCompletedBonusQuests() const
{
    return *this == CompletedBonusQuests();
}

SeasonQuestTypeKey SeasonQuestTypeKey::CompletedBonusQuests()
{
    // The name is a reserved one that shares BonusName with the real groups, so no group may be
    // called this.
    return {SeasonChallengeType::Bonus, "completed_bonus_quests"_sym};
}

std::vector<Ref<ChallengeDef>> SeasonQuests::FindOffered(std::int32_t seasonID, const SeasonQuestTypeKey& kind)
{
    const ChallengeSet* const set = SetOf(seasonID);
    if (!set)
        return {};
    switch (kind.Type) {
    case SeasonChallengeType::Daily:
        return Daily(*set);
    case SeasonChallengeType::Bonus:
        return Bonus(*set, kind.BonusName);
    default:
        return Tiers(*set, kind.Type);
    }
}

std::vector<Ref<SeasonChallengeHistoryDef>> SeasonQuests::FindCompleted(
    std::int32_t seasonID, const SeasonQuestTypeKey& kind)
{
    const UserSeasonData* const season = UserData::Instance().SeasonsHandler().GetUserSeasonData(seasonID);
    if (!season)
        return {};
    std::vector<Ref<SeasonChallengeHistoryDef>> found;
    for (const Ref<SeasonChallengeHistoryDef>& completed : season->ChallengeHistory) {
        // Leaving out entries without a quest lets callers use FindQuest on the results without a
        // test for null.
        const ChallengeDef* const quest = FindQuest(*completed);
        if (!quest || quest->GetSeasonChallengeType() != kind.Type)
            continue;
        // Core kinds match by type alone. Bonus quests must also belong to the named group, unless
        // the key asks for all groups.
        if (kind.Type != SeasonChallengeType::Bonus || kind.IsCompletedBonusQuests()
            || (quest->BonusData() && quest->BonusData()->GroupName == kind.BonusName.Text()))
            found.push_back(completed);
    }
    std::ranges::stable_sort(found, std::ranges::greater(),
        [](const Ref<SeasonChallengeHistoryDef>& completed) { return completed->LocalCompletedDate; });
    return found;
}

std::int32_t SeasonQuests::CountIncomplete(std::int32_t seasonID, const SeasonQuestTypeKey& kind)
{
    return std::int32_t(
        std::ranges::count(FindOffered(seasonID, kind), false, [](const auto& quest) { return quest->Complete; }));
}

// Goes through all quests of the type, also those not offered now; without data it gives 0 of 0.
SeasonQuests::Progress SeasonQuests::Count(std::int32_t seasonID, SeasonChallengeType type)
{
    Progress progress;
    if (const ChallengeSet* const set = SetOf(seasonID))
        for (const auto& [id, quest] : set->ChallengesByID)
            if (quest->GetSeasonChallengeType() == type) {
                ++progress.total;
                progress.completed += quest->Complete;
            }
    return progress;
}

std::int32_t SeasonQuests::TierOf(const ChallengeDef& milestone)
{
    // Counts the lower indexes instead of using the index itself, so gaps don't matter: with
    // indexes 10, 20 and 30, the last is tier 3. Without data the tier is 1.
    const ChallengeSet* const set = milestone.ChallengeSet ? SetOf(milestone.ChallengeSet->SeasonID) : nullptr;
    std::int32_t tier = 1;
    if (set)
        for (const auto& [id, quest] : set->ChallengesByID)
            tier += quest->GetSeasonChallengeType() == SeasonChallengeType::Milestone
                && quest->IdData().GroupID == milestone.IdData().GroupID
                && quest->IdData().GroupIndex < milestone.IdData().GroupIndex;
    return tier;
}

ChallengeDef* SeasonQuests::FindQuest(const SeasonChallengeHistoryDef& completed)
{
    const ChallengeSet* const set = SetOf(completed.SeasonID);
    return set ? set->GetChallegeDefByID(completed.ChallengeID) : nullptr;
}

std::string SeasonQuests::ProgressText(const ChallengeDef& quest)
{
    // The flag decides, not a comparison of value and goal.
    if (quest.Complete)
        return game::Text("completed_word"_sym, "Completed");
    // All digits below a million, so that each step shows.
    const auto inFull = [](Quad number) { return engine::Utils::FormatBigNumber(number, true, 6, 4, 3); };
    return base::Concat(inFull(quest.Value()), " / ", inFull(quest.Goal()));
}

}
