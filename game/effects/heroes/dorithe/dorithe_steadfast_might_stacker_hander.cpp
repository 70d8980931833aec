/*
 * Keeps two peaks for the current area, the largest attacker count reported for this hero and the
 * largest power boost found on an active monster, and writes their sum as the stack count of
 * another key of the effect. A change of area sets both back to zero.
 */
#include "game/effects/heroes/dorithe/dorithe_steadfast_might_stacker_hander.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void DoritheSteadfastMightStackerHander::AddEffect()
{
    using H = DoritheSteadfastMightStackerHander;
    mostAttackers = greatestBoost = 0;
    listen(campaignEvents->AreaChanged, Bind<&H::BeginAnew>(this));
    listen(campaignEvents->NumAttackersChanged, Bind<&H::AttackersChanged>(this));
    listen(campaignEvents->PowerBoostHappened, Bind<&H::PowerChanged>(this));
    listen(campaignEvents->PowerBoostCleared, Bind<&H::PowerChanged>(this));
}

void DoritheSteadfastMightStackerHander::BeginAnew()
{
    mostAttackers = greatestBoost = 0;
    ShowStacks();
}

void DoritheSteadfastMightStackerHander::AttackersChanged(
    ActiveCampaignData&, Hero* attacked, FormationSlot&, std::int32_t count)
{
    // Without the null test, a report for no hero would match a handler that has no hero either.
    if (!attacked || attacked != hero)
        return;
    mostAttackers = std::max(mostAttackers, count);
    ShowStacks();
}

// Runs for cleared boosts too, but the peak stays: a boost of 5 that falls to 2 still counts as 5.
void DoritheSteadfastMightStackerHander::PowerChanged()
{
    for (const Ref<Monster>& monster : controller->GetArea().ActiveMonsters())
        greatestBoost = std::max(greatestBoost, monster->BossPowerBoostStacks());
    ShowStacks();
}

void DoritheSteadfastMightStackerHander::ShowStacks()
{
    // "amount" is an index into the effect's keys here, not a quantity.
    const EffectKeyHandler* const counted = effect->GetEffectKeyAtIndex(SafeRead::Int(Data(), "amount"_sym));
    if (EffectStacks* const stacks = counted ? counted->Stacks() : nullptr)
        stacks->SetStackCount(mostAttackers + greatestBoost);
}

}
