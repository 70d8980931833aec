#pragma once

#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// An effect of a blessing, which grows with its levels.
class ResetEffect : public base::Object, public IEffectSource
{
public:
    ResetEffect(const Json& data, ResetUpgradeDef& parent);

    void Init(); // once a party plays; makes the effect and its description
    EffectDef* GetEffectDef() const { return effect; }
    std::string Description;
    double PerLevel = 0;
    std::string ValuePrefix = "+";
    std::string ValueSuffix = "%";
    Symbol ReplaceParamName; // the value that grows, or empty
    ResetUpgradeDef* ParentUpgrade;

    base::Object& AsObject() override { return *this; }

private:
    Json effectData;
    std::string targetName;
    std::optional<std::string> descriptionOverride;
    Ref<EffectDef> effect;
};

}
