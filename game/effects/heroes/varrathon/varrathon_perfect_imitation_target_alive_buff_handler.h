#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class VarrathonPerfectImitationTargetAliveBuffHandler : public ActiveEffectKeyHandler
{
public:
    static std::int32_t GetPerfectImitationTargetAliveTimer(Hero*); // seconds

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
