#pragma once

#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// An upgrade's formation ability grows on those heroes whom certain other upgrades reach, too.
class CosignersHandler : public ActiveEffectKeyHandler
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
    Set<std::int32_t> cosigners; // ids of upgrades
    Quad factor = 1; // for each of them
    Set<Weak<Effect>> strengthened;
};

}
