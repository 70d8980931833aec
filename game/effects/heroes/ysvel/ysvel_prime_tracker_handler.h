#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class YsvelPrimeTrackerHandler : public BaseActiveEffectKeyHandler
{
public:
    static inline std::int32_t HeroID = 0; // who has it
    std::int32_t GetElectrifiedCount() const; // of monsters; bosses count more

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
