#pragma once

#include "engine/foundation/mini_context.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace engine
{
class MiniExpr;
}

namespace game
{

// A formula says how many stacks a key of its effect may have: "current_area / 50".
class StacksMaxStackExprHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    engine::MiniValue Count(Symbol stackFunction) const;
    void Update();
    void SetMax(std::int32_t);

    Ref<engine::MiniExpr> formula;
    engine::MiniContext context;
    bool countsStacks = false;
    EffectKeyHandler* target = nullptr; // or none
};

}
