#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class KivessaShieldOfPsychomancyHandler : public BaseActiveEffectKeyHandler
{
public:
    bool IsManualEffectApplied() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
