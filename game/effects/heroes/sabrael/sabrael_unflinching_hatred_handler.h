#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class SabraelUnflinchingHatredHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
