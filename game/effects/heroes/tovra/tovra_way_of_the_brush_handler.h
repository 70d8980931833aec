#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TovraWayOfTheBrushHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetPaintLayerTable(Hero*);
    static Quad GetAdditionalDamageBonus(Hero*);
    static Quad GetCurrentDamageBonus(Hero*);
    static std::int32_t GetCurrentPaintLayer(Hero*);
    static std::int64_t GetEnemiesForNextPaintLayer(Hero*);
    static std::int64_t GetNumOfLifetimePaintedMonsters(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
