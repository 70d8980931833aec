#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class KiPointsHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetDescription() const;
    bool ConsumeKiPoints(std::int32_t); // false, and nothing spent, when there are fewer

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
