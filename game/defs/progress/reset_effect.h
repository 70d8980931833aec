#pragma once

#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ResetEffect : public base::Object, public IEffectSource
{
public:
    void Init();
    EffectDef* GetEffectDef() const; // after it
    std::string Description;
    double PerLevel = 0;
    std::string ValuePrefix;
    std::string ValueSuffix;
    Symbol ReplaceParamName;
    ResetUpgradeDef* ParentUpgrade = nullptr;

    base::Object& AsObject() override { return *this; }
};

}
