#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

class GlobalEffectsInfo : public MinAreaChange
{
public:
    std::vector<Ref<EffectDef>> Effects;
    bool IsUserActionEffect = false;
    bool RetargetEachArea = false;
};

}
