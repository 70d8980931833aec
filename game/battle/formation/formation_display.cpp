/*
 * Holds what the formation shows besides its arrows, and the events that go with it. The tint is a
 * dark box over the battlefield whose strength comes from several sources; cut-outs in a mask keep
 * chosen slots bright and follow them as they move. A wipe kills the heroes, collects the graphics
 * that play on them and reports when the last has gone. The rest passes display states on to the
 * slots: those in use for passing effects, the whole cache for modes that must outlast a change of
 * formation.
 */
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

namespace game
{

using engine::Drawable;
using engine::EngineSettings;
using engine::Utils::RandomFloat;

// --- Monsters that attack

void Formation::AttackingMonstersChanged()
{
    // The slots are counted anew, so no tally can drift. The members hold the new numbers before
    // listeners run, and both notices go out even if the numbers are the same as before.
    const std::int32_t oldReached = numAttackingMonstersReached, oldRanged = numRangedAttackingMonsters;
    numAttackingMonstersReached = 0;
    numRangedAttackingMonsters = 0;
    for (const FormationSlot* slot : slots) {
        numAttackingMonstersReached += slot->NumAttackingMonstersReached();
        numRangedAttackingMonsters += slot->NumRangedAttackingMonsters();
    }
    OnAttackingMonstersChanged(numAttackingMonstersReached, numRangedAttackingMonsters, oldReached, oldRanged);
    ActiveCampaign().EventDispatcher().FireFormationAttackersChanged(numAttackingMonstersReached);
}

// --- Tint and its cut-outs

void Formation::SetOverlayTint(base::Object& source, double alpha)
{
    // A source has one alpha at a time: a second call replaces the first.
    if (alpha == 0)
        tintOverlays.Remove(Weak<base::Object>(&source));
    else
        tintOverlays[&source] = alpha;
    UpdateTintOverlay();
}

void Formation::UpdateTintOverlay()
{
    // Tints don't add up: 0.3 from one source and 0.6 from another give 0.6. Sources are held
    // weakly, and those that no longer exist are passed over.
    double strongest = 0;
    for (const auto& [source, alpha] : tintOverlays)
        if (source)
            strongest = std::max(strongest, alpha);
    if (strongest == 0) {
        overlayTintHolder->RemoveFromParent();
        return;
    }
    const OstvarsGameScreen& screen = controller.GameScreen();
    // The box lies within the scaled play area, so the scale is divided out: at a scale of 0.5, a
    // screen 1280 wide needs a box of 2560. Rounding up below leaves no gap at the edge.
    const Vector2 size = EngineSettings::Instance().ScreenSize() * (1 / screen.PlayAreaScale());
    const auto alpha = static_cast<float>(strongest);
    overlayTint->Sprite().SetAsBox(
        static_cast<std::int32_t>(std::ceil(size.x)), static_cast<std::int32_t>(std::ceil(size.y)), {0, 0, 0, alpha});
    overlayTint->SetAlpha(alpha);
    screen.CharacterLayer().addChild(overlayTintHolder);
}

void Formation::SetOverlayCutoutSlots(
    game::Slots bright, std::string_view graphic, bool flicker, Vector2 offset, Vector2 scale)
{
    // The mask is attached or detached only on a change between no cut-outs and some; the cut-outs
    // themselves are built anew in each call.
    const bool wasMasked = !cutouts.IsEmpty();
    cutouts.Clear();
    overlayTintMask->RemoveAllChildren();
    flickerTimer.Stop();
    for (const FormationSlot* slot : bright) {
        // A slot listed twice gets one cut-out.
        if (cutouts.Contains(slot))
            continue;
        const auto node = New<Drawable>(graphic);
        node->SetScaleX(scale.x);
        node->SetScaleY(scale.y);
        overlayTintMask->addChild(node);
        cutouts.Add(slot, {node, offset, scale});
    }
    if (cutouts.IsEmpty()) {
        if (wasMasked) {
            overlayTintMask->RemoveFromParent();
            overlayTint->ClearMasked();
        }
        return;
    }
    if (!wasMasked) {
        overlayTintHolder->addChildAt(overlayTintMask, 0);
        overlayTint->SetMaskedBy(overlayTintMask, engine::MaskType::Cutout);
    }
    overlayTintMask->SetMask(19);
    if (flicker)
        StartFlickerTimer();
    // Positions are set at once, since CheckUpdateTintCutouts moves cut-outs only in a transition
    // or a drag.
    for (const FormationSlot* slot : bright)
        UpdateSlotTintCutout(*slot);
}

void Formation::StartFlickerTimer()
{
    // The third power favours short waits: a random 0.5 gives 0.15 * 0.125, about 0.019, and the
    // longest wait is 0.15.
    flickerTimer.Start(0.15f * std::pow(RandomFloat(), 3.f), Bind<&Formation::DoFlicker>(this));
}

void Formation::DoFlicker()
{
    // Width and height vary separately between 0.975 and 1.025 of the scale that was asked for.
    // Starting from that scale, not from the node's present one, keeps the size from drifting.
    for (auto& [slot, cutout] : cutouts) {
        cutout.node->SetScaleX(cutout.scale.x * (0.975f + 0.05f * RandomFloat()));
        cutout.node->SetScaleY(cutout.scale.y * (0.975f + 0.05f * RandomFloat()));
    }
    // Each flicker starts the next, until SetOverlayCutoutSlots stops the timer.
    StartFlickerTimer();
}

void Formation::UpdateSlotTintCutout(const FormationSlot& slot)
{
    // Slots without a cut-out are ignored, so callers needn't check. While a slot is dragged, its
    // cut-out goes with the dragged clip instead of staying at its place.
    if (const Cutout* cutout = cutouts.Find(&slot))
        cutout->node->SetPosition(
            cutout->offset + (slot.IsDragging() ? slot.DragClip().Position() : slot.SlotPosition()));
}

void Formation::CheckUpdateTintCutouts()
{
    if (cutouts.IsEmpty())
        return;
    if (controller.Transitioning())
        for (const auto& [slot, cutout] : cutouts)
            UpdateSlotTintCutout(*slot);
    // The slot that stands in for the list of heroes isn't a real one and has no cut-out to move.
    if (draggingSlot && draggingSlot->IsRealSlot())
        UpdateSlotTintCutout(*draggingSlot);
}

// --- All heroes die at once

void Formation::ActivateWipeAll(Hero& wiper, const OverlayDef& graphic)
{
    if (std::exchange(allWiped, true)) // their deaths would start it again
        return;
    OverlayDef once = graphic; // the area waits for its end
    once.PlayMode = OverlayPlayMode::PlayOnce;
    for (FormationSlot* slot : slots) {
        // The wiper is killed in any case, even as an invincible escort. Others are passed over if
        // they are dead already or are invincible escorts.
        const Hero* hero = slot->GetHero();
        if (!hero || (hero != &wiper && (!hero->Alive() || hero->Type() == HeroType::InvincibleEscort)))
            continue;
        slot->KillHero(false);
        // Without graphics the set stays empty, so ReadyToTransitionAfterWipe is true at once and
        // OnReadyToTransitionAfterWipe isn't called.
        if (!controller.GameInstance().IsHeadless())
            wipeAllGraphics.Add(&slot->AddOverlay(once, Bind<&Formation::DoneWipeGraphic>(this)));
    }
    // Graphics that can't be loaded, or aren't drawn any more, don't end by themselves.
    if (!wipeAllGraphics.IsEmpty())
        New<engine::SimpleTimer>(5.f, Bind(this, [this, graphics = wipeAllGraphics] {
            // The loop runs over a copy, because DoneWipeGraphic removes from the member. Graphics
            // that have ended by then are no longer in the member and are ignored.
            for (const Ref<Overlay>& overlay : graphics)
                DoneWipeGraphic(*overlay);
        }));
}

void Formation::DoneWipeGraphic(Overlay& overlay)
{
    // An overlay counts once, whether its end or the timer comes first, so the callbacks run just
    // when the last one leaves.
    if (wipeAllGraphics.Remove(&overlay) && wipeAllGraphics.IsEmpty())
        OnReadyToTransitionAfterWipe();
}

// --- Circles and damage of the slots

void Formation::ToggleDPSMode()
{
    if (!GameSettings::Instance().NewDPS)
        return;
    // The order is Damage, Calculated, Average and then Damage again.
    dpsDisplayMode = dpsDisplayMode == DPSDisplayMode::Damage ? DPSDisplayMode::Calculated
        : dpsDisplayMode == DPSDisplayMode::Calculated        ? DPSDisplayMode::Average
                                                              : DPSDisplayMode::Damage;
    for (const Ref<FormationSlot>& slot : slotCache) // also those that only a larger formation uses
        slot->SetDPSMode(dpsDisplayMode);
}

void Formation::ShowDPS(bool show)
{
    for (FormationSlot* slot : slots)
        slot->ShowDPS(show);
}

void Formation::UpdateSlotsDPSDisplay()
{
    for (FormationSlot* slot : slots)
        slot->UpdateDPSText();
}

void Formation::HideFormationCirclesChanged(bool hide)
{
    ShowFormationCircles(!hide);
}

void Formation::ShowFormationCircles(bool show)
{
    if (!show)
        FadeAllSlots();
    else if (!engine::IsConsole())
        for (FormationSlot* slot : slots)
            slot->ShowUI(false);
    // Without this, a fade that StartFadeSlotsTimer has set up would soon hide circles that were
    // just shown. On consoles, showing does nothing else.
    fadeAllSlotsTimer.Stop();
}

void Formation::StartFadeSlotsTimer()
{
    fadeAllSlotsTimer.Start(5, Bind<&Formation::FadeAllSlots>(this));
}

void Formation::FadeAllSlots()
{
    for (FormationSlot* slot : slots)
        slot->HideUI(true);
}

void Formation::HideFormationOverlays(bool hide)
{
    for (FormationSlot* slot : slots)
        slot->HideLayers(hide);
}

void Formation::ShowHeroUIDisplays()
{
    for (FormationSlot* slot : slots)
        slot->ShowHeroUIDisplays();
}

void Formation::FormationCinematic()
{
    for (FormationSlot* slot : slots)
        slot->SetNormalGraphicState(false);
}

void Formation::FormationCheer()
{
    for (FormationSlot* slot : slots)
        slot->StartHopAnimation();
}

void Formation::SetHeadlessGameMode()
{
    // Slots that the present formation doesn't use switch as well, since a later formation may
    // take them from the cache.
    for (const Ref<FormationSlot>& slot : slotCache)
        slot->SetHeadlessGameMode();
}

void Formation::ClearHeadlessGameMode()
{
    // This covers the whole cache like SetHeadlessGameMode, so that no unused slot stays in
    // headless mode.
    for (const Ref<FormationSlot>& slot : slotCache)
        slot->ClearHeadlessGameMode();
}

}
