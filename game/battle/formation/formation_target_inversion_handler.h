#pragma once

#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

class FormationTargetInversionHandler : public base::Object
{
public:
    void ApplySourceEffectInversionSources(Effect*, Symbol target); // by the formation
    static std::string GetInvertedTargetingDescriptionPostfix(Effect*); // empty when not inverted
};

}
