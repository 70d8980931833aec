/*
 * Passes battle events on to the challenges as amounts of the statistics they belong to. Each
 * method bundles what happened for the filters, and UpdateTrackedStat counts the amount for each
 * filter that passes, so nothing happens for a statistic that no challenge filters. The only state
 * touched directly here is areaStatChanges, which collects until areas are completed.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/user/stats/challenge_set_stats.h"
#include "game/user/stats/challenge_stat_params.h"
#include "game/user/stats/filters/challenge_filters.h"

namespace game
{

void ChallengeSetStats::MonsterDefKilled(
    ActiveCampaignData& campaign, MonsterDef& monster, std::int32_t count, IEffectSource* source)
{
    QuellaneGameInstance* const party = &campaign.GameInstance();
    const MonsterDefKilledParm kill{campaign, monster, source};
    UpdateTrackedStat(party, "PreMonstersKilled"_sym, count, kill);
    UpdateTrackedStat(party, "MonstersKilled"_sym, count, kill);
    const MonsterHealthType health = monster.DefaultHealthRange().HealthType;
    if (health == MonsterHealthType::ArmorBased || health == MonsterHealthType::HitsBased)
        UpdateTrackedStat(party, "MonsterDamageSegmented"_sym, monster.HealthMultiplier, kill);
}

void ChallengeSetStats::DistractionClicked(ActiveCampaignData& campaign, DistractionDef* distraction)
{
    UpdateTrackedStat(&campaign.GameInstance(), "DistractionsClicked"_sym, 1, distraction);
}

// A catch-up has no attack instance and passes null, so filters can rely only on the definition
// and the hero.
void ChallengeSetStats::HeroAttackStarted(
    ActiveCampaignData& campaign, Hero& hero, HeroAttackInstance* attack, AttackDef& definition, Quad amount)
{
    UpdateTrackedStat(&campaign.GameInstance(), "ValdrunsAttackedStart"_sym, amount,
        HeroAttackParm{attack, definition, hero, nullptr});
}

void ChallengeSetStats::HeroAttackEnded(
    ActiveCampaignData& campaign, Hero& hero, HeroAttackInstance* attack, AttackDef& definition, Quad amount)
{
    UpdateTrackedStat(
        &campaign.GameInstance(), "ValdrunsAttacked"_sym, amount, HeroAttackParm{attack, definition, hero, nullptr});
}

void ChallengeSetStats::AreasCompleted(ActiveCampaignData& campaign, std::int32_t count)
{
    const AreaCompletedParm completed{campaign, areaStatChanges};
    UpdateTrackedStat(&campaign.GameInstance(), "AreasCompleted"_sym, count, completed);
    UpdateTrackedStat(&campaign.GameInstance(), "AreasCompletedSingleAdventure"_sym, count, completed);
    // Cleared only after both statistics, as the filters of either may ask what changed. A
    // catch-up of several areas makes one call, so they all share the same changes.
    areaStatChanges.Clear();
}

void ChallengeSetStats::QuestRewardsChanged(QuellaneGameInstance& party, IEffectSource* source, Quad amount)
{
    UpdateTrackedStat(&party, "QuestRewardChanged"_sym, amount, source);
}

void ChallengeSetStats::EffectStacksChanged(QuellaneGameInstance& party, IEffectSource* source, Quad change)
{
    // Only gains count: from 3 stacks to 5 adds 2, and back to 3 takes nothing away.
    if (change > 0)
        UpdateTrackedStat(&party, "EffectStacks"_sym, change, source);
}

}
