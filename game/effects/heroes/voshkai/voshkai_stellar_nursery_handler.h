#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Heals the most damaged heroes again and again. Other keys say how many.
class VoshkaiStellarNurseryHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::int32_t GetNumberOfHealTargets(Hero*);

protected:
    void AddEffect() override;

private:
    std::int32_t CountTargets() const;
    void Heal();

    engine::SimpleTimer healing;
};

}
