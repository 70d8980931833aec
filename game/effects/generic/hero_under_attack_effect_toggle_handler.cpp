#include "game/effects/generic/hero_under_attack_effect_toggle_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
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
    if (!switched || !attacked || attacked != hero)
        return;
    if (count < 1)
        switched->UnapplyEffect(UnapplyReason::MayReturn);
    else
        switched->ApplyEffect();
}

}
