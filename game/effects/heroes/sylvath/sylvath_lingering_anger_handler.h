#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each rage that has ended leaves a stack until the adventure begins anew. The account remembers them.
class SylvathLingeringAngerHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int64_t Stacks() const;

protected:
    void AddEffect() override;

private:
    void RageEnded();
    void StacksUpdated();
    void AdventureReset();
};

}
