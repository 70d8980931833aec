#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Gruvik's boasting brings more of his favored foes with each wave.
class GruvikBoastfulHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void WaveSpawned(ActiveCampaignData&, bool isBossArea);
    std::int32_t DrawCount() const;
    void SpawnFavoredFoe();
    void Mark(Monster&);
};

}
