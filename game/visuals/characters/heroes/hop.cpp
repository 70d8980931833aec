/*
 * Moves the graphic up and down in a loop of one second, after a short random wait. StartHop sets
 * up the idle pose and the timer, the timer starts the tween, and pausing or stopping has to reach
 * both, as either may be running.
 */
#include "game/visuals/characters/heroes/hop.h"

#include "engine/core/util/looks_random.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

namespace
{

// Two hops, the second one lower, then standing for more than half of the time.
float DoubleHop(float t, float b, float c, float d)
{
    constexpr float pi = std::numbers::pi_v<float>;
    constexpr float firstEnd = 0.25f, secondEnd = 0.42f;
    // With a height of 25 and one second, the first hop peaks at 25 after 0.125 seconds and the
    // second at 17.5 after 0.335. From 0.42 on he stands.
    const float part = t / d;
    if (part < firstEnd)
        return b + c * std::sin(part / firstEnd * pi);
    if (part < secondEnd)
        return b + 0.7f * c * std::sin((part - firstEnd) / (secondEnd - firstEnd) * pi);
    return b;
}

}

void FormationCharacterAnimationHop::StartHop()
{
    Begin();
    // A second call must not restart the wait or the hop.
    if (hopTween.Active() || startHopTimer.Active())
        return;
    engine::Drawable& graphic = Graphic();
    graphic.SetY(0);
    const std::int32_t idle = character->AniFrames().Idle();
    if (graphic.GetSequence() != idle)
        graphic.SetSequence(idle);
    graphic.gotoAndStop(0);
    // The random wait keeps several heroes from hopping in step.
    startHopTimer.Start(0.6f * engine::LooksPart(), Bind<&FormationCharacterAnimationHop::Hop>(this));
}

void FormationCharacterAnimationHop::Hop()
{
    hopTween.Loop = true;
    hopTween.Init(Bind(this, [this](float height) { Graphic().SetY(-height); }), DoubleHop, 0, 25, 1);
}

void FormationCharacterAnimationHop::Pause()
{
    FormationCharacterAnimation::Pause();
    startHopTimer.Pause();
    hopTween.Pause();
}

void FormationCharacterAnimationHop::Resume()
{
    FormationCharacterAnimation::Resume();
    startHopTimer.Resume();
    hopTween.Resume();
}

void FormationCharacterAnimationHop::Deactivate(bool finished)
{
    startHopTimer.Stop();
    hopTween.Stop();
    // A stop in mid-hop would leave him in the air.
    Graphic().SetY(0);
    FormationCharacterAnimation::Deactivate(finished);
}

}
