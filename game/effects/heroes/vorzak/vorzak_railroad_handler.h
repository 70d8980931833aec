#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class VorzakRailroadHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetFormattedSeconds(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
