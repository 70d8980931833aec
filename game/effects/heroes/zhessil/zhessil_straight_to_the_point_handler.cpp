/*
 * Gathers stacks from kills by the other heroes and completes the area's quest when they are full.
 * MonsterKilled adds the stacks, with the amount taken from a separate chance key of the effect,
 * and StacksMaxed answers the event for full stacks. Both need the effect's stacks, so without
 * them or without a hero nothing is listened to.
 */
#include "game/effects/heroes/zhessil/zhessil_straight_to_the_point_handler.h"

#include "engine/core/util/utils_random.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void ZhessilStraightToThePointHandler::AddEffect()
{
    if (!hero || !effectStacks)
        return;
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&ZhessilStraightToThePointHandler::MonsterKilled>(this));
    listen(campaignEvents->FormationAbilityStacksMaxed, Bind<&ZhessilStraightToThePointHandler::StacksMaxed>(this));
}

void ZhessilStraightToThePointHandler::MonsterKilled(ActiveCampaignData& campaign, Monster&, const LastHitInfo& last)
{
    const AreaLevel* const area = campaign.CurrentArea();
    // Her own kills do not count, nor do kills in a boss area or while she is not in the
    // formation.
    if (last.Hero == hero || !hero->Slot() || !area || area->IsBossArea())
        return;
    const EffectKeyHandler* const chance = effect->GetEffectKeyByKey("zhessil_straight_to_the_point_chance"_sym);
    // The chance is read from the key that this hero owns, not from the handler's total.
    const EffectKey* const own = chance ? chance->GetEffectKeyByOwner(hero) : nullptr;
    if (!own)
        return;
    // An amount of 250 % is two stacks, and three every other time.
    const double count = static_cast<double>(own->GetDefaultComputedAmount()) / 100;
    // Adding a roll before rounding down turns the fraction into a chance: 2.5 becomes 2 for rolls
    // below 0.5 and 3 from there on.
    effectStacks->AddStackCount(static_cast<std::int32_t>(std::floor(count + engine::Utils::RandomDouble())));
}

void ZhessilStraightToThePointHandler::StacksMaxed(ActiveCampaignData& campaign, EffectStacks& maxed)
{
    // The event also reports other stacks that are full.
    if (&maxed != effectStacks)
        return;
    // The stacks start over before the area is looked at, so they do so even if there is no quest
    // left to complete. A start value of 3.7 becomes 3.
    effectStacks->SetStackCount(std::trunc(static_cast<double>(
        campaign.EffectKeys().GetEffectChainValue("thulvarance_stacks"_sym, 0, controller->ControllerQueryParams()))));
    AreaLevel* const area = campaign.CurrentArea();
    if (!area || area->IsComplete())
        return;
    // Counted only when a quest is really cut short, after the check for a complete area.
    StatHandler().IncrementStatValue("zhessil_resolute"_sym, gameInstance);
    area->ForceCompleteQuest();
}

}
