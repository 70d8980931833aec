/*
 * Tweens the scale and the position of a dialog together, so that it seems to come out of its
 * start point. TransitionIn and TransitionOut both use Grow, with the two ends swapped, and the
 * four tweens report to one waiter, which calls Moved.
 */
#include "engine/ui/dialogs/dialog_transitioner_expand.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog.h"

namespace engine
{

void DialogTransitionerExpand::SetValues(float startX, float startY, float endX, float endY, bool dontSettle)
{
    seconds = dontSettle ? 0.3f : 0.2f;
    // Only endX is compared with -1; endY is then ignored. The start is replaced on every call.
    if (endX != -1)
        end = Vector2{endX, endY};
    start = Vector2{startX, startY};
}

Vector2 DialogTransitionerExpand::StartPosition() const
{
    return start.value_or(EngineSettings::Instance().ScreenSize() / 2);
}

void DialogTransitionerExpand::TransitionIn(Callback<void()> done)
{
    // The size is needed for Centered, which gives the resting place as long as no end is set.
    if (!end)
        MeasureDialog();
    whenMoved = std::move(done);
    dialog.SetScale(0);
    Grow(SimpleTween::SineWaveIn, 0, 1, StartPosition(), GetTargetPosition());
}

void DialogTransitionerExpand::TransitionOut(Callback<void()> done)
{
    whenMoved = std::move(done);
    Grow(SimpleTween::EaseLinear, 1, 0, GetTargetPosition(), StartPosition());
}

void DialogTransitionerExpand::Grow(
    SimpleTween::TweenFunction curve, float fromScale, float toScale, Vector2 from, Vector2 to)
{
    active = true;
    waiter.Init(Bind<&DialogTransitionerExpand::Moved>(this));
    const auto run = [&](SimpleTween& tween, SimpleTween::UpdateCallback update, float first, float last) {
        tween.UseRealTime = true;
        tween.Init(std::move(update), curve, first, last, seconds);
        tween.OnFinish = Bind<&CountWaiter::WaitDone>(&waiter);
        waiter.Wait();
    };
    run(scaleX, Bind<&Dialog::SetScaleX>(&dialog), fromScale, toScale);
    run(scaleY, Bind<&Dialog::SetScaleY>(&dialog), fromScale, toScale);
    run(x, Bind<&Dialog::SetX>(&dialog), from.x, to.x);
    run(y, Bind<&Dialog::SetY>(&dialog), from.y, to.y);
    // Comes after all four tweens are counted, so that one finishing early can't end the movement.
    waiter.Go();
}

// The base class stops only x and y; without this the scale would run on after Stop.
void DialogTransitionerExpand::StopTweens()
{
    DialogTransitioner::StopTweens();
    scaleX.Stop();
    scaleY.Stop();
}

}
