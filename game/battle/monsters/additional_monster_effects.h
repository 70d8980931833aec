#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Effects that one thing spreads over monsters; kept by the definition or key that made it.
class AdditionalMonsterEffects : public base::Object
{
public:
    void Apply(OstvarsGameController&, IEffectSource* source, Monster&);
    void Remove(OstvarsGameController&, Monster&);
    virtual std::vector<Ref<Effect>> GetMonsterEffects(OstvarsGameController&, Monster&, IEffectSource*) const;
};

class AllMonsterAdditionalEffects : public AdditionalMonsterEffects
{
public:
    AllMonsterAdditionalEffects(Json::List effects, bool effectsPersistAfterRemoval, bool includingSource);
};

class MonsterEffectProtection : public AdditionalMonsterEffects
{
public:
    explicit MonsterEffectProtection(const Json&);
};

}
