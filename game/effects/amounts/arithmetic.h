#pragma once

#include "game/effects/amounts/amount_question.h"

namespace game::Amounts
{

// A percentage that counts several times: 10 % three times are 33.1 %.
Quad Compound(Quad percent, double count);
// The same for a reduction: 27.1 %.
Quad CompoundReduction(Quad percent, double count);
Quad CompoundFor(const AmountQuestion&, Quad percent, double count); // whichever suits the key's definition

// For functions that ask for the health of a hero, which may depend on the very key they are asked for: then the inner
// question gets the plain amount.
class HealthQuestion
{
public:
    explicit HealthQuestion(const AmountQuestion&);
    HealthQuestion(const HealthQuestion&) = delete;
    ~HealthQuestion();
    bool IsRepeated() const { return repeated; }
    static bool IsAskedFor(const EffectKey&); // such a function is at work for the key

private:
    struct Running;
    Running* running;
    bool outermost;
    bool repeated;
};

}
