#pragma once

#include "game/app/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// One effect of a patron's perk.
class LevelEffect : public base::Object, public IEffectSource
{
public:
    LevelEffect(IEffectSource& source, const Json&);
    void Init(); // before its effect is asked for
    IEffectSource* Source = nullptr;
    EffectDef* GetEffectDef() const;
    double PerLevel = 0;
    double BaseValue = 0;
    Symbol ReplaceParamName; // empty for none
    std::string GetEffectDescription(QuellaneGameInstance&, std::int32_t level) const;

    base::Object& AsObject() override { return *this; }
    LevelEffect* AsLevelEffect() override { return this; }
};

}
