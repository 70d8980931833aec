#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// The ability scores of heroes beside him, as far as they are above a threshold, are stacks of a shorter cooldown. A
// picture on his slot shows by how much.
class RuvvoWarlockPactHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    Set<Symbol> Scores() const; // each counts once
    void ScoreChanged(std::int32_t heroID, Symbol score);
    void Recount();
    void SetStacks(std::int32_t);
};

}
