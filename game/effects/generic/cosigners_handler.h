#pragma once

#include "game/effects/generic/formation_ability_buff_handler.h"
#include "game/names.h"

namespace game
{

// An upgrade's formation ability grows on those heroes whom certain other upgrades reach, too.
class CosignersHandler : public FormationAbilityBuffHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    Quad Strengthen(Hero& on, Quad amount) const override;

private:
    Set<std::int32_t> cosigners; // ids of upgrades
    Quad factor = 1; // for each of them
};

}
