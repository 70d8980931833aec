/*
 * An effect source that consists of a name and an optional definition, with no hero or attack
 * behind it. The name can't change afterwards, while the definition is shared and may be set
 * later.
 */
#pragma once

#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// New<SimpleEffectSource>("Distractions"); an Effect made of it owns it.
class SimpleEffectSource : public base::Object, public IEffectSource
{
public:
    explicit SimpleEffectSource(std::string_view name);
    std::string Name() const;
    EffectDef* GetEffectDef() const;
    void SetEffectDef(Ref<EffectDef>); // none unless set

    base::Object& AsObject() override { return *this; }
    // Takes a holder of the bare interface to the name and definition without a cast.
    SimpleEffectSource* AsSimpleEffectSource() override { return this; }

private:
    const std::string name;
    Ref<EffectDef> def;
};

}
