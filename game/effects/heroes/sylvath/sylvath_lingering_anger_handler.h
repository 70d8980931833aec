#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class SylvathLingeringAngerHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int64_t Stacks() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
