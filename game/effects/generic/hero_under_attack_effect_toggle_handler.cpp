/*
 * Applies or unapplies another key of the same effect according to the number of attackers on the
 * hero's slot. Init finds that key by "index", and Update decides anew whenever attackers or slots
 * change.
 */
#include "game/effects/generic/hero_under_attack_effect_toggle_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void HeroUnderAttackEffectToggleHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    switched = KeyAt("index"_sym);
    // A key that named itself would switch off the very handler that has to switch it on again.
    if (switched == parentEffectKeyHandler)
        switched = nullptr;
}

void HeroUnderAttackEffectToggleHandler::AddEffect()
{
    using H = HeroUnderAttackEffectToggleHandler;
    listen(campaignEvents->NumAttackersChanged, Bind<&H::Update>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::Update>(this)); // his attackers stay with the slot that he leaves
    effect->CallbackOnApplyEffects(Bind<&H::Update>(this)); // the effect may apply that key only after this one
}

void HeroUnderAttackEffectToggleHandler::Update()
{
    if (!switched || !Active())
        return;
    // A hero without a slot counts as not attacked.
    if (hero && hero->Slot() && hero->Slot()->NumAttackers() > 0)
        switched->ApplyEffect();
    else
        switched->UnapplyEffect(UnapplyReason::MayReturn);
}

}
