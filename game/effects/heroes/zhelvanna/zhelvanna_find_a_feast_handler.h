#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class ZhelvannaFindAFeastHandler : public BaseActiveEffectKeyHandler
{
public:
    static bool IsActive(Hero*);
    static std::pair<std::int32_t, std::int32_t> GetSpawnRange(Hero*);
    static float GetExtraChance(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
