/*
 * Counts kills of the hero's favored foes in the effect's stacks and, once there are enough,
 * applies another key of the effect and tints the hero. A change of area clears the count and ends
 * the focus. Begin and End do their work only when the state really changes, and then fire
 * OnBattleFocusChanged for other abilities.
 */
#include "game/effects/heroes/sylvath/sylvath_battle_focus_handler.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void SylvathBattleFocusHandler::AddEffect()
{
    using H = SylvathBattleFocusHandler;
    hero = OstvarsObjects::GetThisAs<Hero>(effectKey->Target());
    // Without a focus key nothing is listened to, so the focus can't begin, and Begin and End may
    // use Focus() without asking again.
    if (!hero || !effectStacks || !Focus())
        return;
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&H::SlotChanged>(this));
}

void SylvathBattleFocusHandler::RemoveEffect()
{
    End();
}

EffectKeyHandler* SylvathBattleFocusHandler::Focus() const
{
    const std::int32_t index = SafeRead::Int(Data(), "index_to_apply"_sym, 1);
    return index > 0 ? effect->GetEffectKeyAtIndex(index) : nullptr;
}

void SylvathBattleFocusHandler::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    const std::int32_t needed = SafeRead::Int(Data(), "favored_foes_kills_to_trigger"_sym, 20);
    // The count stops at the number needed. With 20, the twentieth kill begins the focus and later
    // ones add nothing until the area changes.
    if (effectStacks->StackCount() >= needed || !monster.IsHeroFavoredFoeSource(hero))
        return;
    effectStacks->AddStackCount(1);
    if (effectStacks->StackCount() >= needed)
        Begin();
}

void SylvathBattleFocusHandler::AreaChanged()
{
    effectStacks->SetStackCount(0);
    End();
}

void SylvathBattleFocusHandler::Begin()
{
    // The flag is set before the event fires, so a listener that asks BattleFocusActive gets the
    // new state. End does the same.
    if (std::exchange(focused, true))
        return;
    Tint(hero->Slot(), true);
    Focus()->ApplyEffect();
    OnBattleFocusChanged();
}

void SylvathBattleFocusHandler::End()
{
    // Also makes removal harmless when the focus had not begun, or when AddEffect gave up for want
    // of a hero.
    if (!std::exchange(focused, false))
        return;
    Tint(hero->Slot(), false);
    Focus()->UnapplyEffect(UnapplyReason::MayReturn);
    OnBattleFocusChanged();
}

void SylvathBattleFocusHandler::SlotChanged(ActiveCampaignData&, Hero& moved, FormationSlot* from, FormationSlot* to)
{
    if (&moved != hero || !focused)
        return;
    // The tint sits on the slot's graphic and doesn't move with the hero, so the old slot must be
    // made white again. Either slot may be null, which Tint skips.
    Tint(from, false);
    Tint(to, true);
}

void SylvathBattleFocusHandler::Tint(FormationSlot* slot, bool focused) const
{
    // Without a tint_color in the data the graphic is left alone altogether, and not even set to
    // white.
    if (slot && Data().Has("tint_color"_sym))
        slot->HeroGraphic().HeroGraphic().SetTint(
            focused ? SafeRead::Color(Data(), "tint_color"_sym, Color::White) : Color::White);
}

}
