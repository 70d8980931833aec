#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class DrusemaraSearchForTheCrownHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetEnemiesProg(Hero*);
    static std::string GetLevelsProg(Hero*);
    static std::string GetUltsProg(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
