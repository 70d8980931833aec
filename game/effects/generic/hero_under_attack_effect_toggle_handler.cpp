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
    if (switched == parentEffectKeyHandler)
        switched = nullptr;
}

void HeroUnderAttackEffectToggleHandler::AddEffect()
{
    listen(campaignEvents->NumAttackersChanged, Bind<&HeroUnderAttackEffectToggleHandler::NumAttackersChanged>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&HeroUnderAttackEffectToggleHandler::HeroSlotChanged>(this));
    // The effect may apply that key only after this one.
    effect->CallbackOnApplyEffects(Bind<&HeroUnderAttackEffectToggleHandler::SwitchOff>(this));
}

void HeroUnderAttackEffectToggleHandler::SwitchOff()
{
    if (switched && Active())
        switched->UnapplyEffect(UnapplyReason::MayReturn);
}

void HeroUnderAttackEffectToggleHandler::NumAttackersChanged(
    ActiveCampaignData&, Hero* attacked, FormationSlot&, std::int32_t count)
{
    if (attacked && attacked == hero)
        Switch(count > 0);
}

// His attackers stay with the slot that he leaves.
void HeroUnderAttackEffectToggleHandler::HeroSlotChanged(ActiveCampaignData&, Hero& moved)
{
    if (&moved == hero)
        Switch(hero->Slot() && hero->Slot()->NumAttackers() > 0);
}

void HeroUnderAttackEffectToggleHandler::Switch(bool on)
{
    if (switched && on)
        switched->ApplyEffect();
    else if (switched)
        switched->UnapplyEffect(UnapplyReason::MayReturn);
}

}
