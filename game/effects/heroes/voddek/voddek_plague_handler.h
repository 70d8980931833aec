#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class VoddekPlagueHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetPlagueEffectDetailsDesc(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
