/*
 * Keeps another key of the same effect, hero_dps_multiplier_mult, in step with the hero's
 * situation. Its amount follows this handler's own effect key, and its stacks follow the number of
 * active positional abilities on the hero. The same stack count is then read back for the number
 * on his slot's overlay, so the stacks have to be set before ShowNumber runs.
 */
#include "game/effects/heroes/zolgrath/zolgrath_drawn_to_power_handler.h"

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

void ZolgrathDrawnToPowerHandler::AddEffect()
{
    using H = ZolgrathDrawnToPowerHandler;
    if (!hero)
        return;
    // The events report only changes from now on, so the present amount and count are put in by
    // hand first.
    AmountChanged(hero->EffectKeys(), *effectKey);
    CountAbilities();
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::AmountChanged>(this));
    listen(campaignEvents->ActivePositionalAbilityAdded, Bind<&H::AbilitiesChanged>(this));
    listen(campaignEvents->ActivePositionalAbilityRemoved, Bind<&H::AbilitiesChanged>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroMoved>(this));
}

void ZolgrathDrawnToPowerHandler::RemoveEffect()
{
    // The buff is a key of its own and would keep its last values, so both amount and stacks go
    // back to 0.
    if (EffectKeyHandler* const buff = Buff())
        buff->SetEffectAmount(0);
    SetStacks(0);
}

EffectKeyHandler* ZolgrathDrawnToPowerHandler::Buff() const
{
    return effect->GetEffectKeyByKey("hero_dps_multiplier_mult"_sym);
}

void ZolgrathDrawnToPowerHandler::SetStacks(std::int32_t to) const
{
    const EffectKeyHandler* const buff = Buff();
    if (EffectStacks* const stacks = buff ? buff->Stacks() : nullptr)
        stacks->SetStackCount(to);
}

void ZolgrathDrawnToPowerHandler::CountAbilities()
{
    const auto count = static_cast<std::int32_t>(hero->ActivePositionalFormationAbilities().Count());
    SetStacks(count);
    // The stat gets each new count as a candidate for the maximum, before the number is drawn.
    StatHandler().SetStatMax("ZolgrathChaoticConclusion"_sym, count);
    ShowNumber();
}

void ZolgrathDrawnToPowerHandler::AbilitiesChanged(ActiveCampaignData&, Hero& reached)
{
    if (&reached == hero)
        CountAbilities();
}

void ZolgrathDrawnToPowerHandler::HeroMoved(ActiveCampaignData&, Hero& moved)
{
    // A move can put him on a slot whose overlay does not have the number yet. The abilities
    // themselves are counted through their own events.
    if (&moved == hero)
        ShowNumber();
}

void ZolgrathDrawnToPowerHandler::AmountChanged(EffectKeyCollection&, EffectKey& changed)
{
    // The collection reports all of the hero's keys; only a change of this handler's own key is
    // passed on.
    EffectKeyHandler* const buff = &changed == effectKey.Get() ? Buff() : nullptr;
    if (buff)
        buff->SetEffectAmount(changed.GetDefaultComputedAmount());
}

// Puts the number on the ability's overlay, which somebody else has put on the slot.
void ZolgrathDrawnToPowerHandler::ShowNumber()
{
    OverlayDef look;
    look.ManualGraphic = "zolgrath_drawn_to_power";
    // The overlay is looked up by its graphic's name. Without a slot or such an overlay nothing is
    // drawn, and the next count or move tries again.
    Overlay* const overlay = hero->Slot() ? hero->Slot()->GetOverlay(look) : nullptr;
    if (!overlay)
        return;
    // One number object is made at the first use and then serves each later overlay.
    if (!number) {
        number = New<NumberOverlay>(16917);
        number->SetColors(Color::FromHex(0xEDEDED), Color::FromHex(0x43494E));
    }
    const EffectKeyHandler* const buff = Buff();
    number->SetNumber(buff ? static_cast<double>(buff->GetStackCount()) : 0);
    overlay->SetManualGraphic(*number);
}

}
