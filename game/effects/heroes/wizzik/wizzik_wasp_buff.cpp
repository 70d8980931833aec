/*
 * Ties one effect to a count of stacks: the effect is applied when the count rises above 0 and
 * unapplied when it returns to 0, and each key with stacks gets the same count. End takes the same
 * way down before it destroys the effect.
 */
#include "game/effects/heroes/wizzik/wizzik_wasp_buff.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

WizzikWaspBuff::WizzikWaspBuff(Hero& wizzik, IEffectSource* source, EffectDef& def)
    : effect(New<Effect>(wizzik.Controller(), source, &def, wizzik.ActiveCampaign()))
{
    effect->SetOwner(&wizzik);
}

bool WizzikWaspBuff::IsFull() const
{
    const EffectStacks* const counted = effect->BaseEffectKey().Stacks();
    // Without a maximum it is never full.
    return counted && counted->MaxStacks() && stacks >= *counted->MaxStacks();
}

void WizzikWaspBuff::SetStacks(std::int32_t to)
{
    // Callers may set the count every frame; an unchanged one costs nothing.
    if (std::exchange(stacks, to) == to)
        return;
    // Applied before the keys get their count, and unapplied only after they have been set to 0.
    if (stacks > 0 && !effect->EffectActive())
        effect->CheckRequirementsAndApply();
    for (const Ref<EffectKeyHandler>& key : effect->EffectKeyHandlers())
        if (key->Stacks())
            key->Stacks()->SetStackCount(stacks);
    if (stacks == 0)
        effect->UnApply();
}

void WizzikWaspBuff::SetAmount(Quad amount)
{
    for (const Ref<EffectKeyHandler>& key : effect->EffectKeyHandlers()) {
        key->EnsureCopiedEffectData(); // others of this definition keep their amount
        key->SetEffectAmount(amount);
    }
    effect->CustomDescriptionData().Set("amount"_sym, amount.ToString());
}

void WizzikWaspBuff::End()
{
    SetStacks(0);
    effect->UnApplyDestroy();
}

}
