#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

class DevrinnaWildShapeHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

public:
    bool IsWildShape() const;
};

}
