#pragma once

#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Counts the applications of one key on one target; a certain number of them brings about another effect.
class StackToApplyOtherEffectHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    std::int32_t Count() const;
    bool WillBeRemoved() const; // at the end of the pass

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
