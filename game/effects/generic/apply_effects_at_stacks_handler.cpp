/*
 * Switches the other keys of the effect on and off by the number of stacks. Init pairs those keys
 * with their numbers, and SetEffects compares each number with the stack count, first in AddEffect
 * and then at every stack change. RemoveEffect switches the paired keys off.
 */
#include "game/effects/generic/apply_effects_at_stacks_handler.h"

#include "base/log.h"
#include "engine/foundation/safe_read.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void ApplyEffectsAtStacksHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    others.clear();
    const std::vector<std::int32_t> needed = SafeRead::ListInt(Data(), "apply_effect_stack_amounts"_sym);
    // The own key is skipped without using up a number, as others.size() is the index of the next
    // one. With keys A, own, B and amounts 5, 10, A needs 5 and B needs 10.
    for (const Ref<EffectKeyHandler>& other : effect->EffectKeyHandlers())
        if (other != parentEffectKeyHandler && others.size() < needed.size())
            others.emplace_back(other, needed[others.size()]);
    // The 1 stands for the own key, which is in the effect's list but not in others.
    if (!effectStacks || others.size() + 1 < effect->EffectKeyHandlers().size())
        base::Log::Error("apply_effects_at_stacks: needs stacks, and a number of them for each other key");
}

void ApplyEffectsAtStacksHandler::AddEffect()
{
    if (!effectStacks)
        return;
    listen(effectStacks->OnStacksUpdated, Bind<&ApplyEffectsAtStacksHandler::SetEffects>(this));
    SetEffects();
    effect->CallbackOnApplyEffects(Bind<&ApplyEffectsAtStacksHandler::SetEffects>(
        this)); // the effect applies all its keys, so they are set again afterwards
}

void ApplyEffectsAtStacksHandler::RemoveEffect()
{
    for (const auto& [other, needed] : others)
        other->UnapplyEffect(UnapplyReason::MayReturn);
}

void ApplyEffectsAtStacksHandler::SetEffects()
{
    if (!Active())
        return;
    // Reaching the number is enough: a key that needs 5 is on at 5 and off at 4.
    for (const auto& [other, needed] : others)
        if (effectStacks->StackCount() >= needed)
            other->ApplyEffect();
        else
            other->UnapplyEffect(UnapplyReason::MayReturn);
}

}
