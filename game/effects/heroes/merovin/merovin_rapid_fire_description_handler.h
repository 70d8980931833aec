#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Only describes how much quest progress the first key of its effect may bring.
class MerovinRapidFireDescriptionHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*); // empty without the ability

protected:
    void AddEffect() override { }
};

}
