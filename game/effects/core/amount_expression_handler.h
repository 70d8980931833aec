#pragma once

#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// A formula over upgrades and stacks: "upgrade_amount(123) * 2 + bonus()". Operators are applied from left to right,
// without precedence. The EffectKeyHandler owns it.
class AmountExpressionHandler : public base::Object
{
public:
    void Init(OstvarsGameController&, EffectKeyHandler&, std::string_view formula); // a faulty one is worth 0
    void Start(); // listening; values of upgrades and heroes are 0 without it
    void Stop();
    Quad GetValue() const; // fresh
    void FireAmountUpdated(); // a change that it can't see
    Callback<void(Quad)> OnAmountUpdated;
    Callback<void()> OnUpdated;

private:
    class Visitor;

    OstvarsGameController* controller = nullptr;
    EffectKeyHandler* owner = nullptr;
    Ref<AmountExpressionNode> root;
};

}
