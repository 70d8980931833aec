/*
 * Scales the amounts of chosen effects by hooking a calculation into each. The `raised` set keeps
 * an effect from being hooked twice, and RemoveEffect unhooks those that still exist.
 */
#include "game/effects/generic/buff_effect_on_target_by_upgrade_id_handler.h"

#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void BuffEffectOnTargetByUpgradeIdHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    percent = key.GetDefaultComputedAmount();
}

void BuffEffectOnTargetByUpgradeIdHandler::AddTargetEffect(Effect& other)
{
    if (raised.Add(&other))
        other.AddAdditionalCalculation(Bind<&BuffEffectOnTargetByUpgradeIdHandler::CalcBonusFunc>(this));
}

void BuffEffectOnTargetByUpgradeIdHandler::RemoveTargetEffect(Effect& other)
{
    if (raised.Remove(&other))
        other.RemoveAdditionalCalculation(Bind<&BuffEffectOnTargetByUpgradeIdHandler::CalcBonusFunc>(this));
}

void BuffEffectOnTargetByUpgradeIdHandler::RemoveEffect()
{
    // Loops over a copy, since RemoveTargetEffect takes entries out of `raised`.
    for (const Weak<Effect>& other : Set(raised))
        if (other)
            RemoveTargetEffect(*other);
    raised.Clear();
}

Quad BuffEffectOnTargetByUpgradeIdHandler::CalcBonusFunc(
    EffectKey* key, const EffectKeyQueryParams&, IEffectOwner*, Quad amount) const
{
    // With a percent of 50, an amount of 10 becomes 15 if both keys share a target; otherwise it
    // passes through unchanged.
    return key && key->Target() == effectKey->Target() ? amount * (1 + percent / 100) : amount;
}

}
