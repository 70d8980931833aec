#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class LuckOfHobvessaHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
