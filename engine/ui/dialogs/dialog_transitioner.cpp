/*
 * Does the part of a dialog's movement that the kinds of transition share. A derived class picks
 * two places, Move tweens x and y between them, and Moved reports the arrival; Stop breaks off
 * without a report.
 */
#include "engine/ui/dialogs/dialog_transitioner.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog.h"

namespace engine
{

void DialogTransitioner::MeasureDialog()
{
    // Zero stands for a size that isn't set; any other value is kept.
    if (dialog.DialogWidth == 0)
        dialog.DialogWidth = std::int32_t(dialog.Width());
    if (dialog.DialogHeight == 0)
        dialog.DialogHeight = std::int32_t(dialog.Height());
}

Vector2 DialogTransitioner::Centered() const
{
    const EngineSettings& screen = EngineSettings::Instance();
    return {
        float((screen.ScreenWidth - dialog.DialogWidth) / 2), float((screen.ScreenHeight - dialog.DialogHeight) / 2)};
}

void DialogTransitioner::Move(Vector2 from, Vector2 to, float seconds, Callback<void()> done)
{
    active = true;
    whenMoved = std::move(done);
    x.UseRealTime = y.UseRealTime = true;
    x.Init(Bind<&Dialog::SetX>(&dialog), SimpleTween::QuadEaseOut, from.x, to.x, seconds, true);
    y.Init(Bind<&Dialog::SetY>(&dialog), SimpleTween::QuadEaseOut, from.y, to.y, seconds, true);
    // Both tweens take equally long, so one of them is enough to report the end.
    y.OnFinish = Bind<&DialogTransitioner::Moved>(this);
    dialog.SetPosition(from);
}

void DialogTransitioner::Moved()
{
    // Cleared before the callback, so that a movement started by the callback stays marked as
    // active.
    active = false;
    whenMoved.CallOnce();
}

void DialogTransitioner::Stop()
{
    if (!std::exchange(active, false))
        return;
    whenMoved = {};
    StopTweens();
}

void DialogTransitioner::StopTweens()
{
    x.Stop();
    y.Stop();
}

}
