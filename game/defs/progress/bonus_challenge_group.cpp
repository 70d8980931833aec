/*
 * Answers for a group by asking its challenges anew each time, so one that starts or ends shows in
 * the next answer without any update here.
 */
#include "game/defs/progress/bonus_challenge_group.h"

#include "game/defs/progress/challenge_def.h"

namespace game
{

std::vector<ChallengeDef*> BonusChallengeGroup::ActiveChallenges() const
{
    std::vector<ChallengeDef*> active;
    std::ranges::copy_if(Challenges, std::back_inserter(active), &ChallengeDef::IsActive);
    return active;
}

bool BonusChallengeGroup::IsActive() const
{
    return std::ranges::any_of(Challenges, &ChallengeDef::IsActive);
}

std::int32_t BonusChallengeGroup::TimeToEndSeconds() const
{
    // The first bonus found supplies the starting value for the minimum: 500 and 300 seconds left
    // give 300.
    std::optional<std::int32_t> first;
    for (const ChallengeDef* challenge : ActiveChallenges())
        if (const BonusSeasonChallengeData* const bonus = challenge->BonusData())
            first = std::min(first.value_or(bonus->TimeToEnd.TimeRemaining()), bonus->TimeToEnd.TimeRemaining());
    return first.value_or(0);
}

}
