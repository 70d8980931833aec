/*
 * Keeps one companion figure with the hero's graphic in the slot that the effect acts from. Slot,
 * skin and feat events all lead to ShowDouble, which compares the figure's slot with the wanted
 * one, replaces the figure if they differ and sets its look again. Apart from that, completed
 * areas are added to a stat while the effect acts from the hero's own slot.
 */
#include "game/effects/heroes/velthorna/velthorna_invoke_duplicity_handler.h"

#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/core/effect.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void VelthornaInvokeDuplicityHandler::AddEffect()
{
    using H = VelthornaInvokeDuplicityHandler;
    // Later methods use the hero without a test, so nothing may listen without one.
    if (!hero)
        return;
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&H::SlotChanged>(this));
    listen(campaignEvents->HeroSkinChanged, Bind<&H::HeroSkinChanged>(this));
    listen(campaignEvents->AreaChangedTransitionComplete, Bind<&H::TransitionComplete>(this));
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(campaignEvents->OfflineAreasCompleted, Bind<&H::AreasCompleted>(this));
    // These three do not ask whose feat it was. ShowDouble can run at any time, as it keeps a
    // figure that already stands in the right slot.
    listen(UserEvents().HeroFeatUnlocked, Bind<&H::ShowDouble>(this)); // feats may change the skin
    listen(UserEvents().HeroFeatAssigned, Bind<&H::ShowDouble>(this));
    listen(UserEvents().HeroFeatUnassigned, Bind<&H::ShowDouble>(this));
    ShowDouble();
}

void VelthornaInvokeDuplicityHandler::RemoveEffect()
{
    // The handle is cleared first, so the next ShowDouble makes a new figure. The old one may
    // already be gone or have left its slot, and then there is nothing to remove.
    if (const Weak<FormationCharacter> shown = std::exchange(illusion, nullptr); shown && shown->ParentSlot())
        shown->ParentSlot()->RemoveCompanion(*shown);
}

// None while she is benched.
FormationSlot* VelthornaInvokeDuplicityHandler::PlaceOfDouble() const
{
    return hero->Slot() ? effect->GetOwnerFormationSlot() : nullptr;
}

void VelthornaInvokeDuplicityHandler::ShowDouble()
{
    FormationSlot* const slot = PlaceOfDouble();
    // A figure is not moved between slots but removed here and made anew below. When the hero is
    // benched the wanted slot is null, so this also clears the figure.
    if (illusion && illusion->ParentSlot() != slot)
        RemoveEffect();
    if (!slot)
        return;
    if (!illusion)
        illusion = &slot->AddCompanionGraphic(-45, -40, -1);
    // Runs for an old figure as well, because its skin may have changed. The drawable is fetched
    // only after this, so that the tint and transparency go to the current graphic.
    illusion->SetHeroGraphicByID(hero->HeroGraphic(), true);
    illusion->SetAnimationFrames(hero->AnimationFrames());
    illusion->SetNormalCompanionState();
    engine::Drawable& graphic = illusion->HeroGraphic();
    graphic.SetTint({1, 0.95f, 0.4f, 1});
    graphic.SetAlphaMultiplier(0.5f);
    graphic.SetFlattenedAlpha(true);
}

// Another hero's move may change the place, too. The figures of a slot go when its hero does.
void VelthornaInvokeDuplicityHandler::SlotChanged()
{
    if (!illusion || illusion->ParentSlot() != PlaceOfDouble())
        ShowDouble();
}

void VelthornaInvokeDuplicityHandler::HeroSkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero)
        ShowDouble();
}

void VelthornaInvokeDuplicityHandler::TransitionComplete()
{
    if (illusion)
        illusion->SetNormalCompanionState();
}

void VelthornaInvokeDuplicityHandler::AreaCompleted()
{
    if (!gameInstance->InOfflineMode()) // AreasCompleted counts those areas
        CountAreas(1);
}

void VelthornaInvokeDuplicityHandler::AreasCompleted(
    ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t count)
{
    // Offline areas arrive as one number and not one by one.
    CountAreas(count);
}

void VelthornaInvokeDuplicityHandler::CountAreas(std::int32_t count)
{
    // The first test is needed because PlaceOfDouble gives null for a benched hero: two nulls
    // would be equal, and areas would count while she is away.
    if (hero->Slot() && hero->Slot() == PlaceOfDouble())
        StatHandler().AddToStatValue("velthorna_servant_of_kethra"_sym, count, gameInstance);
}

}
