/*
 * Shows an overlay on a hero and sets its frame from the number that a subclass supplies. A change
 * of hero on the slot hides the old overlay and makes a new one.
 */
#include "game/effects/generic/hero_frame_indicator.h"

#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void HeroFrameIndicator::AddEffect()
{
    IEffectOwner* const target = effectKey->Target();
    FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(target);
    // A target may lead to a slot without being one; only an effect on the slot itself follows
    // whoever stands there.
    if (slot && &target->AsObject() == slot)
        listen(slot->OnSlotHeroChange, Bind<&HeroFrameIndicator::SlotHeroChanged>(this));
    ShowOn(OstvarsObjects::GetThisAs<Hero>(target));
}

void HeroFrameIndicator::SlotHeroChanged(FormationSlot& slot)
{
    HideOverlay(overlay);
    ShowOn(slot.GetHero());
}

void HeroFrameIndicator::ShowOn(Hero* on)
{
    shownOn = on;
    if (!on)
        return;
    OverlayDef look;
    look.OffsetY = -70;
    overlay = &ShowOverlay(*on, GraphicID(), look);
    UpdateFrame();
}

void HeroFrameIndicator::UpdateFrame()
{
    const std::optional<std::int32_t> frame = shownOn && overlay ? Frame() : std::nullopt;
    if (!frame)
        return;
    // Changing the property isn't enough: the hero must be told that his overlay has changed.
    overlay->Properties.Frame = frame;
    shownOn->OverlayUpdated(*overlay);
}

}
