#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Another key of the effect is stronger while Gruvik is in the party.
class SolvessaDefensivePositionGruvikHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Update();
    void Strengthen(std::int32_t amount);
};

}
