#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class YembraWeretigerHandler : public BaseActiveEffectKeyHandler
{
public:
    bool InTigerForm() const;
    std::string GetDescription() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
