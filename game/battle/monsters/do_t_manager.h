#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/heroes/damage_over_time.h"
#include "game/names.h"

namespace game
{

// Damage over time on monster or hero, a field of it. T: what the owner keeps with each entry.
template <class T>
class DoTManager : public base::Object
{
public:
    void Init(OstvarsGameController&);
    DamageOverTime<T>& AddDot(DamageOverTimeData&, IEffectSource*, Quad damage);
    void UpdateDOTS(float elapsed);
    void Clear();
    const std::vector<Ref<DamageOverTime<T>>>& ActiveDots() const;
    virtual bool IsAlive() const;
    virtual void DoDamage(DamageOverTimeData&, Quad amount, IEffectSource*);
    virtual bool SourcesMatch(IEffectSource*, IEffectSource*);
    virtual void Added(DamageOverTime<T>&);
    virtual void Removed(DamageOverTime<T>&);
};

}
