#pragma once

#include "engine/core/simple_tween.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

// A companion who walks onto the battlefield, where he casts his spell, and off again. Meanwhile the party stands
// still.
class FormationCharacterVorthaneGrevauntAnimations : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    void WalkOnStart(Vector2 from, Vector2 to, Callback<void(bool finished)> done); // raises …ResurrectionCasted
    void WalkOffStart(Vector2 from, Vector2 to, Callback<void(bool finished)> done);

protected:
    void Deactivate(bool finished) override;

private:
    void Walk(Vector2 from, Vector2 to, Callback<void(bool finished)> done,
        void (FormationCharacterVorthaneGrevauntAnimations::*arrived)());
    void Cast();
    void Finish() { Complete(); }
    void ShowGlow();
    void TellCast();

    engine::SimpleTween walk;
    std::int32_t attacking = 0; // token: nothing else moves him meanwhile
};

}
