#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TovraWayOfTheBrushHandlerV2 : public BaseActiveEffectKeyHandler
{
public:
    static Quad GetCurrentDamageBonus(Hero*);
    static std::int64_t GetNumOfLifetimePaintedMonsters(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
