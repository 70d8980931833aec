#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

#include <deque>

namespace game
{

// Called when a stack is used, or with false and −1 when it is thrown away.
using SkipStackConsumeAction = Callback<void(bool isRealSkip, std::int32_t area)>;

// Areas that a party may skip when it reaches a new one: each stack is worth one area. A party that may not skip bosses
// stops at the next one, and the stack for that area is used up once it has won. A part of the party's controller.
class AreaSkipHandler : public base::Object
{
public:
    explicit AreaSkipHandler(OstvarsGameController&);

    void AddSkipStacks(AreaSkipSourceFlag, std::int32_t stacks, SkipStackConsumeAction);
    bool HasPendingSkipsBySource(AreaSkipSourceFlag) const;
    void ClearSkipStacks();
    // Completes the area at once and goes on from there; bosses don't stop it.
    void DoImmediateSkip(AreaSkipSourceFlag, std::int32_t stacks, SkipStackConsumeAction);
    bool CanSkipBossLevels() const;
    std::optional<SkipResult> ConsumeSkipStacks(AreaLevel& initial); // none: the party stays there

private:
    struct Stack {
        AreaSkipSourceFlag Source;
        SkipStackConsumeAction Action;
    };
    using Stacks = std::deque<Stack>;

    void Use(const Stack&, std::int32_t area);

    OstvarsGameController& controller;
    std::vector<Stacks> pending{1}; // an immediate skip puts its own on top
    bool stoppedAtBoss = false; // with stacks left
};

struct SkipResult {
    bool HasBossLoot = false;
    Ref<AreaLevel> FinishArea;
};

}
