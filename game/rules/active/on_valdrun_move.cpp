/*
 * Gives a hero a new effect whenever it changes its slot. ApplyEffects subscribes to the event,
 * and RemoveEffects ends only the subscription: effects already made belong to their heroes.
 */
#include "game/rules/active/on_valdrun_move.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"

namespace game
{

OnValdrunMove::OnValdrunMove(const Json& details)
    : effectDef(EffectDef::GetEffectDefFromString(SafeRead::GetString(details, "effect"_sym)))
{
}

void OnValdrunMove::ApplyEffects(OstvarsGameController& controller)
{
    // HeroSlotChanged uses effectDef without a check, so without a definition it must not be
    // subscribed.
    if (effectDef)
        listen(
            controller.ActiveCampaign().EventDispatcher().HeroSlotChanged, Bind<&OnValdrunMove::HeroSlotChanged>(this));
}

void OnValdrunMove::RemoveEffects()
{
    listen.Clear();
}

void OnValdrunMove::HeroSlotChanged(ActiveCampaignData& campaign, Hero& hero)
{
    const auto effect = New<Effect>(campaign.GameController(), &hero, effectDef, &hero, true);
    // The local reference ends with this call, so the hero has to take the effect over.
    effect->SetOwner(&hero);
    effect->RemoveOnFinish(); // the effect has no other owner
    effect->CheckRequirementsAndApply();
}

}
