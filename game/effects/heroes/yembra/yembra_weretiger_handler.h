#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class YembraWeretigerHandler : public ActiveEffectKeyHandler
{
public:
    bool InTigerForm() const;
    std::string GetDescription() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
