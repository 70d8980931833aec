#pragma once

#include "engine/display/play_with_callback.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When another damage dealer attacks, Sevrith charges, and then attacks at once: one more time between two attacks of
// hers.
class SevrithExtraAttackHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void BeginAnew();
    void HeroAttackStarted(ActiveCampaignData&, Hero&);
    void HeroAttackEnded(ActiveCampaignData&, Hero&);
    void Charge();
    void Charged();

    bool earned = false; // an attack since her last one
    bool waitsToCharge = false; // until her attack ends
    bool charging = false;
    engine::ManagedAnimationCallbackSet plays;
};

}
