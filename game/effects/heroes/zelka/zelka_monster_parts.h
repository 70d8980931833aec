#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Base of what grows with the monster hearts and brains that Zelka has collected. The party counts them.
class ZelkaMonsterParts : public BaseActiveEffectKeyHandler
{
protected:
    // Parts of 1.
    double HeartBuff() const;
    double BrainBuff() const;
    static std::string Describe(Symbol text, std::string_view english, double buff);
};

}
