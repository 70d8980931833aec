#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class MendoralGreaseHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::int32_t GetMaxGreasePuddleCount(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
