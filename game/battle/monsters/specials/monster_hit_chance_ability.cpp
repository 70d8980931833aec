/*
 * Controls how likely heroes are to hit one monster. The base class puts a hit chance effect on
 * the monster and on the campaign, and passes on misses and attempts that concern its source. One
 * subclass starts from a chance in its data; the other counts attempts and lets only each nth one
 * hit.
 */
#include "game/battle/monsters/specials/monster_hit_chance_ability.h"

#include "base/log.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void MonsterHitChanceAbility::Activate(const Json&)
{
    ActiveCampaignData& campaign = controller->ActiveCampaign();
    listen(campaign.EventDispatcher().MonsterMissed, Bind<&MonsterHitChanceAbility::MonsterMissed>(this));
    listen(campaign.EventDispatcher().AttemptingMonsterHit, Bind<&MonsterHitChanceAbility::AttemptingMonsterHit>(this));
    // The amount of 0 is a start value; SetHitChance replaces it in both effects.
    const Ref<EffectDef> def = EffectDef::GetEffectDefFromString("monster_get_hit_chance,0");
    const std::array<IEffectOwner*, 2> owners{source.Get(), &campaign};
    for (std::size_t i = 0; i < owners.size(); ++i) {
        effects[i] = New<Effect>(controller, source.Get(), def, owners[i]);
        effects[i]->CheckRequirementsAndApply();
    }
}

void MonsterHitChanceAbility::Deactivate()
{
    // Listening stops before the effects go, so no event can reach the handler while they are
    // being removed.
    listen.Clear();
    for (Ref<Effect>& effect : effects)
        if (const Ref<Effect> ended = std::exchange(effect, nullptr))
            ended->UnApplyDestroy();
}

// Without effects, before Activate or after Deactivate, this does nothing.
void MonsterHitChanceAbility::SetHitChance(float percent)
{
    for (const Ref<Effect>& effect : effects)
        if (effect)
            effect->BaseEffectKey().SetAmount(percent);
}

void MonsterHitChanceAbility::MonsterMissed(ActiveCampaignData&, Hero& hero, Monster& monster)
{
    // The events come for all monsters of the campaign, so others are filtered out.
    if (&monster == source)
        Missed(hero);
}

void MonsterHitChanceAbility::AttemptingMonsterHit(ActiveCampaignData&, Hero&, Monster& monster)
{
    if (&monster == source)
        AttemptedHit();
}

// --- Displacer

void MonsterSpecialAbilityDisplacerHandler::Activate(const Json& details)
{
    hitChance = float(SafeRead::Int(details, "initial_get_hit_chance"_sym));
    missChanceIncrement = float(SafeRead::Int(details, "miss_chance_increment"_sym));
    hitChanceIncrement = float(SafeRead::Int(details, "hit_chance_increment"_sym));
    MonsterHitChanceAbility::Activate(details);
    // Has to follow the base Activate, which creates the effects that take the value.
    SetHitChance(hitChance);
}

// --- Quirrik

void MonsterSpecialAbilityQuirrikHandler::Activate(const Json& details)
{
    // Emptied first, so a second activation doesn't double the effects.
    onMissEffectDefs.clear();
    for (const Json& effect : SafeRead::ListObject(details, "effects_on_miss"_sym)) {
        // Only a warning: the effect is still used.
        if (!effect.Has("for_time"_sym))
            base::Log::Warning("An effect in effects_on_miss doesn't have a for_time, if it is an instant action then "
                               "you dont need to worry about this message. If its not, it may not be cleaned up "
                               "properly!");
        if (Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(effect))
            onMissEffectDefs.push_back(std::move(def));
    }
    allowedAttackIndex = SafeRead::Int(details, "allowed_attack_index"_sym, 3);
    currentAttackIndex = 0;
    MonsterHitChanceAbility::Activate(details);
    // Sets the chance for the first attempt, once the effects exist.
    UpdateHitChance();
}

void MonsterSpecialAbilityQuirrikHandler::UpdateHitChance()
{
    // With an index of 3, attempts 0 and 1 can't hit, attempt 2 hits for certain, and 3 starts
    // over. An index of 1 lets each attempt hit; 0 or less lets none and avoids a remainder by
    // zero.
    const bool hits = allowedAttackIndex > 0 && currentAttackIndex % allowedAttackIndex == allowedAttackIndex - 1;
    SetHitChance(hits ? 100 : 0);
}

void MonsterSpecialAbilityQuirrikHandler::Missed(Hero& hero)
{
    for (const Ref<EffectDef>& def : onMissEffectDefs) {
        const auto effect = New<Effect>(controller, source.Get(), def, &hero);
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
    }
    // A miss moves the count on like any attempt, or the turn that hits would never come.
    AttemptedHit();
}

void MonsterSpecialAbilityQuirrikHandler::AttemptedHit()
{
    ++currentAttackIndex;
    UpdateHitChance();
}

}
