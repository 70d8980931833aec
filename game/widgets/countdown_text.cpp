/*
 * Keeps the remaining time written in a label, and ticks only while the label is active.
 * Activation calls Run, deactivation calls Pause, and an empty pattern marks a stopped countdown.
 */
#include "game/widgets/countdown_text.h"

#include "engine/core/text_defines.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"

namespace game
{

CountdownText::CountdownText(engine::Drawable& label) : label(label)
{
    label.Events().Activated.Add(Bind<&CountdownText::Run>(this));
    label.Events().Deactivated.Add(Bind<&CountdownText::Pause>(this));
}

void CountdownText::Init(const engine::SimpleTimeRemaining& left, std::string_view with)
{
    remaining = left;
    pattern = with;
    Write();
    Pause();
    // A label already on display may send no new activation, so the countdown is started here.
    if (label.AttachedToRoot() && label.Visible())
        Run();
}

void CountdownText::Stop()
{
    // Without a pattern Run does nothing, so a later activation can't start it again.
    pattern.clear();
    Pause();
}

std::string CountdownText::InWords(std::int32_t seconds)
{
    return engine::Utils::FormatTime(seconds, false);
}

void CountdownText::Run()
{
    if (pattern.empty())
        return;
    Write();
    // A time that is already over is written once and starts no timer, so OnOver isn't called.
    if (remaining.Active())
        timer.Start(1, Bind<&CountdownText::Tick>(this), engine::Repeat::Loop, engine::FrameTime::Real);
}

void CountdownText::Tick()
{
    Write();
    if (remaining.Active())
        return;
    // Before OnOver, so that a new Init in the callback keeps its timer.
    Pause();
    OnOver();
}

void CountdownText::Write()
{
    constexpr std::int32_t hour = 3600;
    const std::int32_t seconds = remaining.TimeRemaining();
    const std::string time = Format ? Format(seconds) : engine::Utils::FormatTime(seconds, seconds < hour, true);
    const engine::TextMark mark("$time", time);
    engine::ChangeText(label, engine::FillMarks(pattern, {&mark, 1}));
}

}
