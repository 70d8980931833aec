/*
 * Turns attacks and level changes into a count of stacks on the effect's first key. Changes of the
 * count go through SetStacks, which also switches another key, the fury, on and off at a
 * threshold. The maximum comes from a key on the hero if there is one, otherwise from the data,
 * and is set again when the soul coin comes or goes.
 */
#include "game/effects/heroes/vorrissa/vorrissa_rage_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

// The amount of the first such key on her, if she has any.
std::optional<Quad> Replacement(Hero* hero, Symbol key)
{
    const EffectKey* const first
        = hero ? hero->EffectKeys().GetEffectsByKey(key, ParentMode::IncludeParents).FirstOrDefault() : nullptr;
    return first ? std::optional(first->GetBaseAmount()) : std::nullopt;
}

// A value for texts while nobody has the ability.
std::int64_t Described(Symbol name, std::int64_t fallback)
{
    const EffectDef* const ability = OstvarsGameDataSet::Instance().GetEffectDefByID(1813);
    return ability ? SafeRead::Long(ability->DescriptionData, name) : fallback;
}

}

void VorrissaRageHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    const EffectKeyHandler* const first = effect->GetEffectKeyAtIndex(0);
    rage = first ? first->Stacks() : nullptr;
    UpdateMaxStacks();
}

void VorrissaRageHandler::AddEffect()
{
    using H = VorrissaRageHandler;
    // Without stacks nothing is listened to, so AddStack, AreaChanged and MonsterKilled use rage
    // unchecked. SetStacks checks it itself, because RemoveEffect calls it in any case.
    if (!rage)
        return;
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->HeroAttacked, Bind<&H::AddStack>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->MonsterKilled, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->VorrissaSoulCoinChanged, Bind<&H::UpdateMaxStacks>(this));
}

void VorrissaRageHandler::RemoveEffect()
{
    SetStacks(0);
}

std::int64_t VorrissaRageHandler::MaxRageStacks(Hero* of)
{
    const auto* const handler = GetHandler<VorrissaRageHandler>(of);
    // Without a handler for the hero, the number comes from the ability's description data, or is
    // 50 if there is no such def.
    return handler ? handler->MaxStacks() : Described("default_max_stacks"_sym, 50);
}

float VorrissaRageHandler::ReducePercent(Hero* of)
{
    const auto* const handler = GetHandler<VorrissaRageHandler>(of);
    return handler ? handler->PercentToLose() : static_cast<float>(Described("default_reduce_percent"_sym, 60));
}

std::int64_t VorrissaRageHandler::MaxStacks() const
{
    const std::optional<Quad> other = Replacement(hero, "vorrissa_set_rage_max_stacks_to"_sym);
    return other ? static_cast<std::int64_t>(*other) : SafeRead::Long(Data(), "default_max_stacks"_sym, 50);
}

float VorrissaRageHandler::PercentToLose() const
{
    const std::optional<Quad> other = Replacement(hero, "vorrissa_set_rage_reduce_percent_to"_sym);
    return other ? static_cast<float>(*other) : SafeRead::Float(Data(), "default_reduce_percent"_sym, 60);
}

void VorrissaRageHandler::UpdateMaxStacks()
{
    if (rage)
        rage->SetBaseMaxStacks(MaxStacks());
}

void VorrissaRageHandler::AttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    // Her own attacks count unless they are ultimates; those of other heroes count only while the
    // campaign has the bonus key.
    if (&attacker == hero
            ? !attack.IsUltimate()
            : activeCampaign->EffectKeys().HasEffect("vorrissa_bonus_rage_stack"_sym, ParentMode::IncludeParents))
        AddStack();
}

void VorrissaRageHandler::AddStack()
{
    SetStacks(static_cast<double>(rage->StackCount() + 1));
}

void VorrissaRageHandler::SetStacks(double count)
{
    if (!rage)
        return;
    rage->SetStackCount(count);
    // With the default of 20, 19 stacks are too few and 20 are enough.
    const bool isFuriousNow = Active() && rage->StackCount() >= SafeRead::Int(Data(), "underlay_min_rage"_sym, 20);
    EffectKeyHandler* const fury = KeyAt("underlay_index"_sym);
    // The exchange stores the new state and returns the old one, so the key is switched only when
    // the state changes, not at each stack.
    if (!fury || std::exchange(isFurious, isFuriousNow) == isFuriousNow)
        return;
    if (isFurious)
        fury->ApplyEffect();
    else
        fury->UnapplyEffect(UnapplyReason::MayReturn);
}

void VorrissaRageHandler::AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to)
{
    // Areas of the same level leave the rage alone. Otherwise 40 stacks with 60 percent to lose
    // become 40 * 0.4 = 16, which is below the default threshold of the fury.
    if (from.Level() != to.Level())
        SetStacks(static_cast<double>(rage->StackCount()) * (1 - PercentToLose() / 100.));
}

void VorrissaRageHandler::MonsterKilled()
{
    // A kill at 21 stacks counts, one at 20 doesn't.
    if (rage->StackCount() > 20)
        StatHandler().IncrementStatValue("vorrissa_stick_close_to_mama_v"_sym, gameInstance);
}

}
