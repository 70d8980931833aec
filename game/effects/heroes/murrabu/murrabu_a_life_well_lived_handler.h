#pragma once

#include "game/effects/heroes/murrabu/murrabu_spirit_ability.h"

namespace game
{

// The spirit is the stronger, the more bosses were beaten while he lived.
class MurrabuALifeWellLivedHandler : public MurrabuSpiritAbility
{
public:
    MurrabuALifeWellLivedHandler() : MurrabuSpiritAbility("buff_upgrade"_sym) { }
    void CountBosses(); // after a change of the party's statistic

protected:
    void AddEffect() override;
};

}
