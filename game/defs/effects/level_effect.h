#pragma once

#include "game/app/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// One effect of a patron's perk. Its perk owns it.
class LevelEffect : public base::Object, public IEffectSource
{
public:
    LevelEffect(IEffectSource& source, const Json& record);
    void Init(); // before its effect is asked for

    IEffectSource* const Source;
    EffectDef* GetEffectDef() const { return effect; } // or none
    double PerLevel = 0;
    double BaseValue = 0;
    Symbol ReplaceParamName; // what grows with the level; empty for none
    std::string GetEffectDescription(QuellaneGameInstance&, std::int32_t level) const;

    base::Object& AsObject() override { return *this; }
    LevelEffect* AsLevelEffect() override { return this; }

private:
    Json data;
    std::string targetName;
    std::optional<std::string> overrideDescription;
    Ref<EffectDef> effect;
};

}
