#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Pays the gold of a monster once more when Shirvain's first arrow has killed it and the second has landed.
class ShirvainDoubleTapHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&, Quad gold);
};

}
