#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// A kind of season quests, as the player chooses it: one of the core kinds, or a group of bonus quests.
struct SeasonQuestTypeKey {
    SeasonChallengeType Type{};
    Symbol BonusName; // of the group

    bool operator==(const SeasonQuestTypeKey&) const = default;
    bool IsCompletedBonusQuests() const;
    static SeasonQuestTypeKey CompletedBonusQuests(); // of all groups
};

// The quests of a season, as its dialog lists them. Without data of the season there are none.
namespace SeasonQuests
{

// The open quests, and the last tier of finished milestones.
std::vector<Ref<ChallengeDef>> FindOffered(std::int32_t seasonID, const SeasonQuestTypeKey& kind);
// The newest first. Those whose quest no longer exists are left out.
std::vector<Ref<SeasonChallengeHistoryDef>> FindCompleted(std::int32_t seasonID, const SeasonQuestTypeKey& kind);
std::int32_t CountIncomplete(std::int32_t seasonID, const SeasonQuestTypeKey& kind); // of those offered

struct Progress {
    std::int32_t completed = 0;
    std::int32_t total = 0;
};
Progress Count(std::int32_t seasonID, SeasonChallengeType type); // in the whole season

std::int32_t TierOf(const ChallengeDef& milestone); // place in the group, from 1
ChallengeDef* FindQuest(const SeasonChallengeHistoryDef& completed);
std::string ProgressText(const ChallengeDef& quest); // "1,500 / 20,000", or "Completed"

}

}
