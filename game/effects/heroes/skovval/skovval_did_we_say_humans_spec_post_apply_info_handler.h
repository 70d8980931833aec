#pragma once

#include "game/effects/core/active_effect_key_handler.h"
#include "game/effects/heroes/skovval/i_active_effect_key_handler_custom_spec_hint_string.h"

namespace game
{

// Tells at the choice of the specialization which race it would count now.
class SkovvalDidWeSayHumansSpecPostApplyInfoHandler : public ActiveEffectKeyHandler,
                                                      public IActiveEffectKeyHandlerCustomSpecHintString
{
public:
    std::string GetCustomSpecHintString() const override;

protected:
    void AddEffect() override { }
};

}
