#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Vorrissa has another form as long as its key has stacks.
class VorrissaInfernalEngineHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void Transform();
    bool ShouldTransform() const;

    bool isInfernal = false;
};

}
