/*
 * Forces the visibility of the companion graphics at the hero's slot and gives it back at the end.
 * Override runs at the start and again whenever this hero changes slot, while `wasVisible`
 * remembers how each companion was before it was first touched.
 */
#include "game/effects/generic/companion_override_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

void Show(FormationCharacter& companion, bool visible)
{
    companion.DefaultVisible = visible;
    companion.SetShouldBeVisible(visible);
}

}

void CompanionOverrideHandler::AddEffect()
{
    listen(campaignEvents->HeroSlotChanged, Bind<&CompanionOverrideHandler::HeroSlotChanged>(this));
    Override();
}

// On each slot he gets new ones.
void CompanionOverrideHandler::HeroSlotChanged(ActiveCampaignData&, Hero& moved)
{
    if (&moved == hero)
        Override();
}

void CompanionOverrideHandler::Override()
{
    const auto before = std::exchange(wasVisible, {}); // the effect may begin just before its hero's move is told
    // Without `is_visible` the companions are left as they are.
    if (!hero || !hero->Slot() || !Data().Has("is_visible"_sym))
        return;
    for (const Ref<FormationCharacter>& companion : hero->Slot()->CompanionGraphics()) {
        // A companion met before keeps its first recorded state, since ShouldBeVisible would now
        // return the forced one.
        const bool* const known = before.Find(companion.Get());
        wasVisible[companion.Get()] = known ? *known : companion->ShouldBeVisible();
        Show(*companion, SafeRead::Bool(Data(), "is_visible"_sym));
    }
}

void CompanionOverrideHandler::RemoveEffect()
{
    // The keys are weak, so companions that no longer exist are skipped.
    for (const auto& [companion, visible] : std::exchange(wasVisible, {}))
        if (companion)
            Show(*companion, visible);
}

}
