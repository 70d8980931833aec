#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Weakens all monsters that come, and strengthens Zelka.
class ZelkaCuriosityV2Handler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void MonsterLeaves(ActiveCampaignData&, Monster&);

    Set<Weak<Monster>> weakened;
};

}
