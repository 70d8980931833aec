#pragma once

#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// A formula over upgrades and stacks. The EffectKeyHandler owns it.
class AmountExpressionHandler : public base::Object
{
public:
    void Init(OstvarsGameController&, EffectKeyHandler&, std::string_view formula);
    void Start();
    void Stop(); // listening
    Quad GetValue() const; // fresh
    void FireAmountUpdated(); // a change that it can't see
    Callback<void(Quad)> OnAmountUpdated;
    Callback<void()> OnUpdated;
};

}
