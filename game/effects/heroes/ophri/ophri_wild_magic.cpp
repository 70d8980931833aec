/*
 * Receives the start, restart and end events of all wild magic and passes on those whose index is
 * that of its own key. Subclasses fill in Begins and, where they need it, BeginsAgain and Ends.
 * One that overrides AddEffect must call this one as well, or it hears of no surge.
 */
#include "game/effects/heroes/ophri/ophri_wild_magic.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/effects/one_time_clip.h"

namespace game
{

void OphriWildMagic::AddEffect()
{
    using H = OphriWildMagic;
    listen(campaignEvents->OphriWildMagicEffectStarted, Bind<&H::MagicStarted>(this));
    listen(campaignEvents->OphriWildMagicEffectRestarted, Bind<&H::MagicRestarted>(this));
    listen(campaignEvents->OphriWildMagicEffectEnded, Bind<&H::MagicEnded>(this));
}

bool OphriWildMagic::IsMine(std::int32_t index) const
{
    // The index is the key's place within the effect, so the numbers in the surge's data must
    // follow the order of the keys.
    return index == parentEffectKeyHandler->EffectHandlerIndex();
}

void OphriWildMagic::MagicStarted(ActiveCampaignData&, std::int32_t index, Vector2 place, float seconds)
{
    if (IsMine(index))
        Begins(place, seconds);
}

void OphriWildMagic::MagicRestarted(ActiveCampaignData&, std::int32_t index, Vector2 place, float seconds)
{
    if (IsMine(index))
        BeginsAgain(place, seconds);
}

void OphriWildMagic::MagicEnded(ActiveCampaignData&, std::int32_t index)
{
    if (IsMine(index))
        Ends();
}

void OphriWildMagic::ShowSmoke(Vector2 place, float depth)
{
    constexpr std::int32_t smoke = 19011;
    // The headless test is here, so callers needn't make it.
    if (!gameInstance->IsHeadless())
        PlayOneTimeClip(smoke, place, controller->GameScreen().CharacterLayer(), {.Depth = depth});
}

}
