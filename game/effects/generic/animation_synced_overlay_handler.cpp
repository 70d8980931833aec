/*
 * Puts an overlay on the hero and rebuilds it when his skin changes or the parent key is applied
 * or unapplied. AddEffect registers the listeners and then calls Update for the first look. The
 * events also tell of other heroes and keys, so SkinChanged and KeyChanged compare addresses
 * before they call Update.
 */
#include "game/effects/generic/animation_synced_overlay_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void AnimationSyncedOverlayHandler::AddEffect()
{
    using H = AnimationSyncedOverlayHandler;
    listen(campaignEvents->HeroSkinChanged, Bind<&H::SkinChanged>(this));
    listen(campaignEvents->EffectKeyHandlerApplied, Bind<&H::KeyChanged>(this));
    listen(campaignEvents->EffectKeyHandlerUnapplied, Bind<&H::KeyChanged>(this));
    Update();
}

void AnimationSyncedOverlayHandler::Update()
{
    // Comes before the early return, so a graphic below 1 or an unapplied key leaves no old
    // overlay behind.
    HideOverlay(overlay);
    const std::int32_t graphic = GetPropertyValue("graphic_id"_sym, 1);
    const bool shows = !SafeRead::Bool(Data(), "apply_manually"_sym) || parentEffectKeyHandler->IsApplied();
    if (!hero || !shows || graphic < 1)
        return;
    OverlayDef look;
    look.GraphicID = graphic;
    look.SortBottom = GetPropertyValue("sort_bottom"_sym, false);
    look.SyncAnimations = true;
    overlay = &ShowOverlay(*hero, graphic, look);
}

void AnimationSyncedOverlayHandler::SkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero)
        Update();
}

void AnimationSyncedOverlayHandler::KeyChanged(ActiveCampaignData&, EffectKeyHandler& changed)
{
    if (&changed == parentEffectKeyHandler)
        Update();
}

}
