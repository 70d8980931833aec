#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class OsselAdaptiveSupportHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(FormationSlot*, bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
