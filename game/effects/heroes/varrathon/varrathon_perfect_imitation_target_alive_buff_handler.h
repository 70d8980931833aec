#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class VarrathonPerfectImitationTargetAliveBuffHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::int32_t GetPerfectImitationTargetAliveTimer(Hero*); // seconds

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
