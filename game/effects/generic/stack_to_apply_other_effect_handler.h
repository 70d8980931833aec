#pragma once

#include "game/defs/forward.h"
#include "game/effects/generic/stacking_key_handler.h"

namespace game
{

// Counts the applications of one key on one target; a certain number of them brings about another effect, and the key
// goes.
class StackToApplyOtherEffectHandler : public StackingKeyHandler
{
public:
    void Init(EffectKey&) override;
    void AddStack(std::int32_t more = 1) override;

protected:
    void StartCounting() override;

private:
    void Trigger();

    std::int32_t needed = 0;
    Ref<EffectDef> triggered;
};

}
