#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

// Effects on the whole party. Its campaign data applies them.
class GlobalEffectsInfo : public MinAreaChange
{
public:
    explicit GlobalEffectsInfo(const Json&);

    std::vector<Ref<EffectDef>> Effects;
    bool IsUserActionEffect = false;
    bool RetargetEachArea = false;
};

}
