#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Tells of a transformation when the hero gives up her wild shape for another specialization.
class NuvrelWildShapeReSpecWatcher : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void ReSpecialized(ActiveCampaignData&, Hero&, const std::vector<UpgradeDef*>& before);
};

}
