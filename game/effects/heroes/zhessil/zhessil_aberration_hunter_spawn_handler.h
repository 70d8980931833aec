/*
 * Listens for spawned waves and adds monsters outside boss areas, keeping no state between waves.
 */
#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Some waves bring more monsters.
class ZhessilAberrationHunterSpawnHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void WaveSpawned(ActiveCampaignData&, bool isBossArea);
};

}
