/*
 * Puts a mark on each filled slot among the effect's targets, with one look at rest and another
 * while the hero rages. RefreshOverlays builds the marks anew from the current targets, and
 * changes of slots or effect data ask for it through a timer. RageUpdated swaps the look of the
 * marks in place, and Pulse then moves their size and opacity with each frame. The slots that
 * carry a mark are kept in marked, which all of these share.
 */
#include "game/effects/heroes/zhelvanna/zhelvanna_faithful_friends_underlay_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/zhelvanna/zhelvanna_rage_handler.h"

namespace game
{

namespace
{

OverlayDef Mark(bool raging)
{
    OverlayDef look;
    look.GraphicID = 13299;
    look.SortBottom = true;
    look.Location = SlotOverlayLocation::Slot;
    // The bool becomes a number: sequence 0 and frame 0 at rest, 1 and 1 while raging.
    look.Sequence = raging;
    look.Frame = raging;
    return look;
}

}

void ZhelvannaFaithfulFriendsUnderlayHandler::AddEffect()
{
    using H = ZhelvannaFaithfulFriendsUnderlayHandler;
    // The event below tells only of later changes, so the present state is read here.
    raging = ZhelvannaRageHandler::GetIsRaging(hero);
    listen(ZhelvannaRageHandler::RageStateUpdated(), Bind<&H::RageUpdated>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::RefreshSoon>(this));
    listen(campaignEvents->EffectDataChanged, Bind<&H::EffectDataChanged>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Pulse>(this));
    effect->CallbackOnApplyEffects(Bind<&H::RefreshOverlays>(this)); // needs the effect's targets
}

void ZhelvannaFaithfulFriendsUnderlayHandler::RemoveEffect()
{
    RemoveOverlays();
}

void ZhelvannaFaithfulFriendsUnderlayHandler::RefreshSoon()
{
    // The old marks stay until the timer runs out or RefreshOverlays is called from elsewhere.
    StartTimer(refresh, 0.5f, Bind<&ZhelvannaFaithfulFriendsUnderlayHandler::RefreshOverlays>(this));
}

void ZhelvannaFaithfulFriendsUnderlayHandler::EffectDataChanged(ActiveCampaignData&, Effect& changed)
{
    if (&changed == effect)
        RefreshSoon();
}

void ZhelvannaFaithfulFriendsUnderlayHandler::RefreshOverlays()
{
    // The old marks go before the test for Active, so an effect that is no longer active keeps
    // none.
    RemoveOverlays();
    if (!Active())
        return;
    // This run already does the work of a refresh that is still waiting.
    refresh.Stop();
    for (IEffectOwner* const target : EffectTargets())
        if (FormationSlot* const slot = target->AsFormationSlot(); slot && slot->GetHero()) {
            slot->AddOverlay(Mark(raging));
            marked.push_back(slot);
        }
}

void ZhelvannaFaithfulFriendsUnderlayHandler::RemoveOverlays()
{
    for (FormationSlot* const slot : std::exchange(marked, {}))
        slot->RemoveOverlay(Mark(raging), true);
}

void ZhelvannaFaithfulFriendsUnderlayHandler::RageUpdated(ZhelvannaRageHandler& handler, bool isRaging)
{
    // The event is not tied to one hero, so the hero is compared first; the exchange then does not
    // run for somebody else's rage. A state that has not changed ends here too.
    if (handler.GetHero() != hero || std::exchange(raging, isRaging) == isRaging)
        return;
    // The wave begins at sin(0) = 0, which is normal size.
    pulsed = 0;
    for (FormationSlot* const slot : marked)
        if (Overlay* const mark = slot->GetOverlay(Mark(raging))) {
            mark->Def = Mark(raging);
            // Pulse does nothing at rest, so the opacity it left behind has to be put back here.
            mark->Graphic().SetAlpha(1);
            mark->UpdateGraphic();
        }
}

void ZhelvannaFaithfulFriendsUnderlayHandler::Pulse(float elapsed)
{
    if (!raging)
        return;
    pulsed += elapsed;
    // One round takes 2 * pi / 5, about 1.26 seconds.
    const float wave = std::sin(5 * pulsed);
    for (FormationSlot* const slot : marked)
        if (Overlay* const mark = slot->GetOverlay(Mark(raging))) {
            // Size runs from 0.75 to 1.25 while opacity runs from 1 down to 0.75, so a mark is
            // faintest when it is largest.
            mark->Graphic().SetScale(1 + wave / 4);
            mark->Graphic().SetAlpha(0.875f - wave / 8);
        }
}

}
