#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

class EffectStackInfo : public base::Object
{
public:
    static Ref<EffectStackInfo> ReadFrom(const Json&, EffectDef&); // none when the data ask for no stacks
    StackCombineMode StackMode{};
    std::optional<float> StackDuration;
    std::optional<std::int64_t> MinStacks;
    std::optional<std::int64_t> MaxStacks;
    std::optional<std::int64_t> BaseMaxStacks;
    std::int64_t InitialStacks = 0;
    std::int64_t BaseStackAmount = 1;
};

}
