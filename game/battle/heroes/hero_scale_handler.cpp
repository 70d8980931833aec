/*
 * Multiplies named factors into one scale and hands it to the hero's figure. The factor of the
 * effects is computed anew when their keys change and when the hero changes slot; other factors
 * come in through SetScaleMod. Setup and InitActive connect the events, and Remove undoes
 * InitActive.
 */
#include "game/battle/heroes/hero_scale_handler.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void HeroScaleHandler::Setup(EffectKeyCollection& keys)
{
    keys.AddCallback("hero_scale_mod"_sym, Bind<&HeroScaleHandler::EffectKeysChanged>(this));
    keys.AddCallback("hero_shrink"_sym, Bind<&HeroScaleHandler::EffectKeysChanged>(this));
}

void HeroScaleHandler::InitActive()
{
    if (ActiveCampaignData* campaign = hero.ActiveCampaign())
        campaign->EventDispatcher().HeroSlotChanged.Add(Bind<&HeroScaleHandler::SlotChanged>(this));
}

void HeroScaleHandler::Remove()
{
    if (ActiveCampaignData* campaign = hero.ActiveCampaign())
        campaign->EventDispatcher().HeroSlotChanged.Remove(Bind<&HeroScaleHandler::SlotChanged>(this));
}

void HeroScaleHandler::SetScaleMod(Symbol key, float scale, bool instant, float seconds, Callback<void()> done)
{
    // Replaces the key's earlier factor, so setting it twice doesn't multiply twice.
    factors[key] = scale;
    Apply(instant, seconds, std::move(done));
}

float HeroScaleHandler::GetScaleMod() const
{
    float product = 1;
    for (const auto& [key, factor] : factors)
        product *= factor;
    return product;
}

void HeroScaleHandler::Apply(bool instant, float seconds, Callback<void()> done)
{
    // On the bench or without a slot nothing is drawn and done isn't passed on; the factor stays
    // stored for SlotChanged.
    if (FormationSlot* slot = hero.Benched() ? nullptr : hero.Slot())
        slot->HeroGraphic().SetScaleMod(GetScaleMod(), instant, seconds, std::move(done));
}

void HeroScaleHandler::EffectKeysChanged()
{
    float scale = 1;
    if (hero.Controller()) {
        const EffectKeyQueryParams& query = hero.Controller()->ControllerQueryParams();
        EffectKeyCollection& keys = hero.EffectKeys();
        // The chain's value is in percent: 50 gives 1.5, and -90 gives 0.1, which the clamp raises
        // to 0.25.
        scale += static_cast<float>(keys.GetEffectChainValue("hero_scale_mod"_sym, 0, query)) / 100;
        scale = static_cast<float>(keys.GetEffectKeyValue(
            "hero_shrink"_sym, "amount"_sym, scale, EffectKeyCombineMode::Multiplicative, query));
        scale = std::clamp(scale, 0.25f, 2.5f);
    }
    SetScaleMod("hero_effect_scale_mod"_sym, scale, false, -1, {});
}

void HeroScaleHandler::SlotChanged(ActiveCampaignData&, Hero& changed)
{
    // The event comes for other heroes too.
    if (&changed != &hero)
        return;
    EffectKeysChanged();
    Apply(true, -1, {}); // without a tween on the new slot
}

}
