#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class DrusemaraDisposeOfTheFoolHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetBuffEnabledState(Hero*);
    static std::string GetDarklordFormState(Hero*);
    static std::string GetInnerCircleInFormationState(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
