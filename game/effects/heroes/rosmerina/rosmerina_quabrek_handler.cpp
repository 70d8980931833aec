/*
 * Keeps the damage key in step with the hero: its amount follows this handler's own key, its
 * stacks follow the number of positional abilities active on her. AddEffect finds the damage key,
 * listens for changes and then sets everything once by hand. A new stack count comes back through
 * OnStacksUpdated to ShowCount, which writes it on the overlay of her slot.
 */
#include "game/effects/heroes/rosmerina/rosmerina_quabrek_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/number_overlay.h"
#include "game/battle/heroes/overlay.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void RosmerinaQuabrekHandler::AddEffect()
{
    using H = RosmerinaQuabrekHandler;
    damage = effect->GetEffectKeyByKey("hero_dps_multiplier_mult"_sym);
    // Without the hero or a key with stacks no listener is added, so the methods called by events
    // may use both unchecked. RemoveEffect can't rely on that and checks the key again.
    if (!hero || !damage || !damage->Stacks())
        return;
    damage->EnsureCopiedEffectData();
    listen(damage->Stacks()->OnStacksUpdated, Bind<&H::ShowCount>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::SlotChanged>(this));
    listen(campaignEvents->ActivePositionalAbilityAdded, Bind<&H::AbilitiesChanged>(this));
    listen(campaignEvents->ActivePositionalAbilityRemoved, Bind<&H::AbilitiesChanged>(this));
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::AmountChanged>(this));
    // The events report later changes only; the amount and the abilities that are already there
    // have to be taken over here.
    AmountChanged(hero->EffectKeys(), *effectKey);
    CountAbilities();
    ShowCount();
}

void RosmerinaQuabrekHandler::RemoveEffect()
{
    if (!damage || !damage->Stacks())
        return;
    // The damage key belongs to the effect and not to this handler, so its amount and stacks are
    // set back to 0.
    damage->SetAmount(0);
    damage->Stacks()->SetStackCount(0);
}

void RosmerinaQuabrekHandler::AmountChanged(EffectKeyCollection&, EffectKey& key)
{
    if (&key == effectKey)
        damage->SetAmount(key.GetDefaultComputedAmount());
}

void RosmerinaQuabrekHandler::AbilitiesChanged(ActiveCampaignData&, Hero& receiver)
{
    if (&receiver == hero)
        CountAbilities();
}

void RosmerinaQuabrekHandler::SlotChanged(ActiveCampaignData&, Hero& moved)
{
    // The overlay belongs to the slot, so after a move the number has to be put on that of the new
    // one.
    if (&moved == hero)
        ShowCount();
}

void RosmerinaQuabrekHandler::CountAbilities()
{
    const auto count = static_cast<std::int32_t>(hero->ActivePositionalFormationAbilities().Count());
    damage->Stacks()->SetStackCount(count);
    UserStatHandler& stats = StatHandler();
    // The stat keeps the highest count so far: with 6 stored, 4 abilities change nothing and 7
    // replace it. The stacks above follow the count both ways.
    if (stats.RosmerinaCenterOfAttention >= count)
        return;
    stats.RosmerinaCenterOfAttention = count;
    stats.StatChanged("RosmerinaCenterOfAttention"_sym);
}

// The key's own data bring up the overlay.
void RosmerinaQuabrekHandler::ShowCount()
{
    OverlayDef name;
    name.ManualGraphic = "rosmerina_quabrek";
    Overlay* const overlay = hero->Slot() ? hero->Slot()->GetOverlay(name) : nullptr;
    if (!overlay)
        return;
    // The number is made at the first showing and then reused for whichever slot she stands in.
    if (!number) {
        number = New<NumberOverlay>(15249);
        number->SetColors({237 / 255.f, 237 / 255.f, 237 / 255.f, 1}, {127 / 255.f, 26 / 255.f, 26 / 255.f, 1});
    }
    number->SetNumber(static_cast<double>(damage->Stacks()->StackCount()));
    overlay->SetManualGraphic(*number);
}

}
