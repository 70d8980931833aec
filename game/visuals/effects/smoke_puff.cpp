/*
 * Plays a smoke and a star animation together at one place, then detaches both and calls back when
 * the smoke ends.
 */
#include "game/visuals/effects/smoke_puff.h"

namespace game
{

SmokePuff::SmokePuff() : smoke(New<engine::Drawable>("EffectSmoke")), stars(New<engine::Drawable>("EffectStars"))
{
    smoke->SetScale(2);
    for (const Ref<engine::Drawable>& part : {smoke, stars}) {
        part->SetMouseEnabled(false);
        part->SetStopAtEnd(true);
    }
}

void SmokePuff::Play(Vector2 place, Callback<void()> done, engine::Drawable& parent)
{
    onDone = std::move(done);
    smoke->AnimationCompleted = Bind<&SmokePuff::Finished>(this);
    for (const Ref<engine::Drawable>& part : {smoke, stars}) {
        part->SetPosition(place);
        part->gotoAndPlay(0);
        parent.addChild(part);
    }
}

void SmokePuff::Finished()
{
    // The callback comes last, so both parts are already detached if it plays this puff again. The
    // stars go with the smoke, even in mid-animation.
    smoke->AnimationCompleted = {};
    smoke->RemoveFromParent();
    stars->RemoveFromParent();
    onDone.CallOnce();
}

}
