#pragma once

#include "engine/core/simple_tween.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Trevask's dragon stands in the slot, and Trevask behind the formation. While the dragon is dragged a telepathic link
// joins them.
class TrevaskDrakewardenHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    class Link;

    Vector2 OutOfSight() const;
    void Stand(Vector2);
    void WalkTo(Vector2);
    void StepBehind();
    void HeroMoved(ActiveCampaignData&, Hero&);
    void HeroLeft(ActiveCampaignData&, Hero&);
    void SlotMoved(ActiveCampaignData&, Hero&);
    void TriggerHit(ActiveCampaignData&, Effect&);
    void Update(float elapsed);

    Vector2 place; // his own
    Vector2 fromDragon; // to there
    engine::SimpleTween walk;
    Ref<Link> link; // none before the first drag
};

}
