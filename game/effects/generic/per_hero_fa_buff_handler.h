#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Strengthens what an upgrade's formation ability does to one hero. Each key has one of its own.
class PerHeroFABuffHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AbilityActivated(ActiveCampaignData&, Effect&);
    void AbilityDeactivated(ActiveCampaignData&, Effect&);
    Quad Strengthen(EffectKey*, const EffectKeyQueryParams&, IEffectOwner*, Quad amount) const;

    std::int32_t upgradeID = 0;
    Quad factor = 1;
    Hero* hero = nullptr;
    Set<Weak<Effect>> abilities;
};

}
