#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Every other monster is evil, and marked by an effect. In some adventures nothing harms the others.
class OsselRighteousDeterminationHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void MonsterSpawned(ActiveCampaignData&, Monster&);

    std::vector<Weak<Monster>> unharmed;
};

}
