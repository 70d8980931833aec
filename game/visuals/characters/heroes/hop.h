#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

// Cheers by hopping on the spot, until it is stopped.
class FormationCharacterAnimationHop : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    void StartHop(); // goes on if it hops already
    void Pause() override;
    void Resume() override;

protected:
    void Deactivate(bool finished) override;

private:
    void Hop();

    engine::SimpleTimer startHopTimer;
    engine::SimpleTween hopTween;
};

}
