/*
 * Lays a glow under each slot that the effect targets, except the hero's own, and tints it by his
 * mood. Changes of targets or of his slot rebuild the whole set through a timer; new upgrades and
 * moods only recolour what is there. An underlay puts itself on its slot when it is built, and its
 * Clear must be called to take it off again.
 */
#include "game/effects/heroes/merovin/merovin_storm_sorcerer_handler.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/merovin/merovin_surprise_mood_angry_handler.h"
#include "game/user/account/user_options.h"

namespace game
{

class MerovinStormSorcererHandler::Underlay : public engine::Drawable
{
public:
    Underlay(FormationSlot& slot, const Json& data)
        : Drawable(SafeRead::Int(data, "glow_overlay_graphic_id"_sym, 16682)),
          slot(slot),
          inner(New<Drawable>(SafeRead::Int(data, "inner_overlay_graphic_id"_sym, 16686)))
    {
        addChild(inner);
        Play();
        // The player may change the option while the glow is shown.
        listen(UserOptions::Instance().OnDisableFlashingEffectsChanged, Bind<&Underlay::Play>(this));
        slot.AddOverlay(Look()).SetManualGraphic(*this);
    }
    void Clear()
    {
        // Ends the subscription too, so a cleared underlay no longer reacts to the option, whoever
        // still holds it.
        listen.Clear();
        slot.RemoveOverlay(Look());
    }

private:
    // Depends on nothing in the instance, so Clear hands RemoveOverlay the same look that the
    // constructor gave to AddOverlay.
    static OverlayDef Look()
    {
        OverlayDef look;
        look.ManualGraphic = "merovin_storm_sorcerer_underlay";
        look.Location = SlotOverlayLocation::Slot;
        look.OffsetX = -4;
        look.OffsetY = 1;
        look.Scale = Vector2{1, 1.1f};
        look.SortBottom = true;
        return look;
    }
    void Play()
    {
        // Only the inner graphic is held on its first frame; the glow itself stays visible.
        if (UserOptions::Instance().DisableFlashingEffects)
            inner->gotoAndStop(0);
        else
            inner->gotoAndPlay(0);
    }

    FormationSlot& slot;
    const Ref<Drawable> inner;
    base::Subscriptions listen;
};

void MerovinStormSorcererHandler::AddEffect()
{
    using H = MerovinStormSorcererHandler;
    listen(campaignEvents->FormationAbilityTargetsChanged, Bind<&H::TargetsChanged>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroMoved>(this));
    listen(campaignEvents->HeroUpgradeAdded, Bind<&H::UpgradeAdded>(this));
    listen(MerovinSurpriseMoodAngryHandler::OnAngryStateChanged(), Bind<&H::MoodChanged>(this));
    RefreshSoon();
}

void MerovinStormSorcererHandler::RemoveEffect()
{
    Clear();
}

void MerovinStormSorcererHandler::RefreshSoon()
{
    // The zero delay moves the work out of the event that asked for it.
    StartTimer(refresh, 0, Bind<&MerovinStormSorcererHandler::Refresh>(this));
}

void MerovinStormSorcererHandler::Refresh()
{
    // Comes before the check for a hero, so old glows go even if no new ones follow.
    Clear();
    if (!hero)
        return;
    Set<FormationSlot*> reached;
    // Several targets may lead to the same slot. Adding to the set succeeds only the first time,
    // which gives each slot one glow. Targets without a slot are skipped.
    for (IEffectOwner* const target : effect->GetAllTargets())
        if (FormationSlot* const slot = target->AsFormationSlot(); slot && slot != hero->Slot() && reached.Add(slot))
            underlays.push_back(New<Underlay>(*slot, Data()));
    // New underlays have no tint of their own yet.
    UpdateTint();
}

void MerovinStormSorcererHandler::Clear()
{
    // The member is emptied first, so a second Clear finds nothing to remove.
    for (const Ref<Underlay>& underlay : std::exchange(underlays, {}))
        underlay->Clear();
}

void MerovinStormSorcererHandler::UpdateTint()
{
    for (const Ref<Underlay>& underlay : underlays)
        underlay->SetTint(MerovinSurpriseMoodAngryHandler::MoodTint(*hero, Data()));
}

void MerovinStormSorcererHandler::TargetsChanged(ActiveCampaignData&, Effect& changed)
{
    // The event tells of other effects as well.
    if (&changed == effect)
        RefreshSoon();
}

// The ability may reach the same slots as before, but his own has no glow.
void MerovinStormSorcererHandler::HeroMoved(ActiveCampaignData&, Hero& moved)
{
    if (&moved == hero)
        RefreshSoon();
}

void MerovinStormSorcererHandler::UpgradeAdded(ActiveCampaignData&, Hero& changed)
{
    // An upgrade may decide the mood, which changes the colour but not the slots.
    if (&changed == hero)
        UpdateTint();
}

void MerovinStormSorcererHandler::MoodChanged(ActiveCampaignData& campaign)
{
    // The mood event is shared by all parties, and this one must ignore the others.
    if (IsActiveCampaignDataFromThisGameInstance(campaign))
        UpdateTint();
}

}
