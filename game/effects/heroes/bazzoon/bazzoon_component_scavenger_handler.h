#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class BazzoonComponentScavengerHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*);
    static std::int32_t MaxTikkorComponents();
    static void SetTikkorComponentMax(std::int32_t); // the account's

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
