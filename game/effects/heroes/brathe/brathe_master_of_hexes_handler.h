#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When a monster dies, the specters near it hex others.
class BratheMasterOfHexesHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void MonsterKilled(ActiveCampaignData&, Monster&);
};

}
