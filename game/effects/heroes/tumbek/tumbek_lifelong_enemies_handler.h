#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TumbekLifelongEnemiesHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetDescription(bool shortForm) const;
    Quad GetTotalBonusPercentOverAllBuffs() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
