/*
 * Keeps a name that is fixed at construction and a definition that may be replaced. GetEffectDef
 * lends its pointer without ownership.
 */
#include "game/effects/keys/simple_effect_source.h"

#include "game/defs/effects/effect_def.h"

namespace game
{

SimpleEffectSource::SimpleEffectSource(std::string_view name) : name(name) { }

std::string SimpleEffectSource::Name() const
{
    return name;
}

EffectDef* SimpleEffectSource::GetEffectDef() const
{
    return def;
}

void SimpleEffectSource::SetEffectDef(Ref<EffectDef> value)
{
    def = std::move(value);
}

}
