#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// A buff of the whole party whose keys all have the same number of stacks. It acts while there are any.
class WizzikWaspBuff : public base::Object
{
public:
    WizzikWaspBuff(Hero& wizzik, IEffectSource*, EffectDef&);
    bool IsFull() const;
    std::int32_t Stacks() const { return stacks; }
    void SetStacks(std::int32_t);
    void SetAmount(Quad);
    Effect& GetEffect() const { return *effect; }
    void End();

private:
    const Ref<Effect> effect;
    std::int32_t stacks = 0;
};

}
