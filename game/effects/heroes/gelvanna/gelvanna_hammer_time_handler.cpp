/*
 * Keeps the stacks of a buff at the highest number of monsters that have attacked the hero at once
 * in the current area. It listens to the slot where he stands and moves that subscription when his
 * slot changes; a new area sets the stacks back to zero.
 */
#include "game/effects/heroes/gelvanna/gelvanna_hammer_time_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"

namespace game
{

void GelvannaHammerTimeHandler::AddEffect()
{
    listen(campaignEvents->HeroSlotChanged, Bind<&GelvannaHammerTimeHandler::HeroSlotChanged>(this));
    listen(campaignEvents->AreaChanged, Bind<&GelvannaHammerTimeHandler::Reset>(this));
    // The reset must come before the slot is watched, because WatchSlot() counts the present
    // attackers at once and the reset would wipe them out.
    Reset();
    WatchSlot();
}

void GelvannaHammerTimeHandler::RemoveEffect()
{
    // The slot has its own set of subscriptions, which is emptied before the reset so that it can
    // raise no stacks afterwards.
    atSlot.Clear();
    Reset();
}

EffectStacks* GelvannaHammerTimeHandler::Buff() const
{
    return StacksAt("buff_effect_key_index"_sym);
}

void GelvannaHammerTimeHandler::Reset()
{
    if (EffectStacks* const most = Buff()) {
        most->SetStackCount(0);
        effect->FireDescriptionUpdated();
    }
}

void GelvannaHammerTimeHandler::HeroSlotChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero)
        WatchSlot();
}

void GelvannaHammerTimeHandler::WatchSlot()
{
    // Dropped even if he has no new slot, or attackers at his old place would still lead to a
    // count.
    atSlot.Clear();
    if (!hero || !hero->Slot())
        return;
    atSlot(hero->Slot()->OnAttackingMonstersChanged, Bind<&GelvannaHammerTimeHandler::CountAttackers>(this));
    CountAttackers();
}

void GelvannaHammerTimeHandler::CountAttackers()
{
    const std::int32_t attackers = hero->Slot() ? hero->Slot()->NumAttackers() : 0;
    EffectStacks* const most = Buff();
    // The count only rises: 2, 5 and then 3 attackers leave 5 stacks.
    if (!most || most->StackCount() >= attackers)
        return;
    most->SetStackCount(attackers);
    effect->FireDescriptionUpdated();
}

std::string GelvannaHammerTimeHandler::GetDescription(Hero* of)
{
    const auto* const handler = GetHandler<GelvannaHammerTimeHandler>(of);
    if (!handler)
        return {};
    // A handler without the buff still gives the text, with 0 enemies; only a missing handler
    // leaves it empty.
    const EffectStacks* const most = handler->Buff();
    return Text("most_enemies_tanked"_sym, "Most Enemies Tanked: $numEnemies",
        {{"$numEnemies", most ? most->StackCount() : 0}});
}

}
