/*
 * Plays the knocked-out sequence once and finishes the death when it ends. The end is reported by
 * the animation itself or by a backup timer, and AnimationEnded cancels whichever is left. If the
 * monster is still on stage after that, its body loops, starts again or stops, as the details say.
 * Deactivate removes both callbacks.
 */
#include "game/battle/monsters/monster_death_simple_animation.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/animation_sequences_def.h"

namespace game
{

void MonsterDeathSimpleAnimation::GoInternal()
{
    onStage = true;
    loopFrame = SafeRead::NullableInt(details, "loop_frame"_sym);
    if (!DoAtDeathActions(false))
        return;
    engine::Drawable& graphic = monster->MonsterGraphic();
    graphic.ClearFrameEvents();
    graphic.SetSequence(monster->AnimationFrames().KOed());
    const std::int32_t frames = graphic.TotalFrames();
    // A single frame has nothing to play, and a loop frame must lie within the sequence: with 20
    // frames, 19 is the last one allowed.
    if (frames <= 1 || (loopFrame && *loopFrame >= frames))
        return DoDeathFinishedActions(true);
    graphic.SetStopAtEnd(true);
    graphic.AnimationCompleted.Add(Bind<&MonsterDeathSimpleAnimation::AnimationEnded>(this));
    graphic.gotoAndPlay(0);
    // The monster's last action may still change its animation, which then never ends.
    latestEnd.Start(1 + float(frames) / 10, Bind(this, [this] { AnimationEnded(monster->MonsterGraphic()); }));
}

void MonsterDeathSimpleAnimation::AnimationEnded(engine::Drawable& graphic)
{
    // The timer allows one second plus a tenth for each frame, so 3 seconds for 20 frames. It is
    // stopped here so that the death doesn't finish twice.
    latestEnd.Stop();
    graphic.SetStopAtEnd(false);
    graphic.AnimationCompleted.Remove(Bind<&MonsterDeathSimpleAnimation::AnimationEnded>(this));
    DoDeathFinishedActions(true);
    // The finishing actions may have led to Deactivate, which clears onStage; the graphic is then
    // left alone.
    if (!onStage || monster->AvailableForEffects()) // undead ones have a pose of their own
        return;
    // The body stays until the cinematic is over.
    if (loopFrame) {
        // Each completed pass sends the figure back to loopFrame, and the direct call starts the
        // first one.
        graphic.SetStopAtEnd(true);
        graphic.AnimationCompleted.Add(Bind<&MonsterDeathSimpleAnimation::DoLoop>(this));
        DoLoop(graphic);
    } else if (SafeRead::Bool(details, "loop"_sym))
        graphic.gotoAndPlay(0);
    else
        graphic.stop();
}

void MonsterDeathSimpleAnimation::DoLoop(engine::Drawable& graphic)
{
    // Bound only while loopFrame has a value.
    graphic.gotoAndPlay(*loopFrame);
}

void MonsterDeathSimpleAnimation::Deactivate()
{
    onStage = false;
    latestEnd.Stop();
    engine::Drawable& graphic = monster->MonsterGraphic();
    graphic.SetStopAtEnd(false);
    graphic.AnimationCompleted.Remove(Bind<&MonsterDeathSimpleAnimation::AnimationEnded>(this));
    graphic.AnimationCompleted.Remove(Bind<&MonsterDeathSimpleAnimation::DoLoop>(this));
    graphic.stop();
}

}
