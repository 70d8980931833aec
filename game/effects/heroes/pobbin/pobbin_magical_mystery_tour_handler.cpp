/*
 * Plays a short animation on the hero's character when a transformation is announced, and turns
 * areas completed offline into stacks. Both parts only answer campaign events and keep no state of
 * their own.
 */
#include "game/effects/heroes/pobbin/pobbin_magical_mystery_tour_handler.h"

#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void PobbinMagicalMysteryTourHandler::AddEffect()
{
    listen(campaignEvents->ThingsTransformed, Bind<&PobbinMagicalMysteryTourHandler::ThingsTransformed>(this));
    listen(campaignEvents->OfflineAreasCompleted, Bind<&PobbinMagicalMysteryTourHandler::AreasCompleted>(this));
}

void PobbinMagicalMysteryTourHandler::ThingsTransformed()
{
    // The animation is attached to the character, so without one there is nothing to play it on.
    if (gameInstance->InOfflineMode() || gameInstance->IsHeadless() || !Character())
        return;
    const auto puff = New<engine::DrawableAnimator>();
    puff->AppendActionLoadGraphic(SafeRead::Int(Data(), "graphic_id"_sym));
    puff->AppendActionSetPosition({-20, -210});
    puff->AppendActionSetParent(Character());
    puff->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
    puff->StartAnimation();
}

void PobbinMagicalMysteryTourHandler::AreasCompleted(
    ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t total)
{
    // The stacks belong to the effect's first key and are changed through an event, not here. With
    // 5 stacks an area, 12 areas announce 60; the product is a double, so a large total can't
    // overflow an integer.
    const EffectKeyHandler* const counted = effect->GetEffectKeyAtIndex(0);
    if (EffectStacks* const stacks = counted && total > 0 ? counted->Stacks() : nullptr)
        campaignEvents->FireEffectStacksChanged(
            *stacks, double(total) * SafeRead::Int(Data(), "stacks_gained_per_offline_area_completed"_sym));
}

}
