#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class VarrathonPerfectImitationHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetPerfectImitationTargetName(Hero*);
    static bool IsPerfectImitationActive(Hero*);
    static std::int32_t GetPerfectImitationTimer(Hero*); // seconds

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
