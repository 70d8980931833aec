#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// False and −1 when thrown away.
using SkipStackConsumeAction = Callback<void(bool isRealSkip, std::int32_t area)>;

class AreaSkipHandler : public base::Object
{
public:
    void AddSkipStacks(AreaSkipSourceFlag, std::int32_t stacks, SkipStackConsumeAction);
    bool HasPendingSkipsBySource(AreaSkipSourceFlag) const;
    void ClearSkipStacks();
    void DoImmediateSkip(AreaSkipSourceFlag, std::int32_t stacks, SkipStackConsumeAction);
    bool CanSkipBossLevels() const;
    std::optional<SkipResult> ConsumeSkipStacks(AreaLevel& initial);
};

struct SkipResult {
    bool HasBossLoot = false;
    AreaLevel* FinishArea = nullptr;
};

}
