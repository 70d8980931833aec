#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class VoshkaiStellarNurseryHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::int32_t GetNumberOfHealTargets(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
