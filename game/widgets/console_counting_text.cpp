/*
 * Shows a percentage and an amount that count towards new values. SetValues chooses between
 * showing them at once and starting the tween, which calls Count on its way and CountingEnded at
 * its end. All of these write through ShowValues, which also records what is on display.
 */
#include "game/widgets/console_counting_text.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"

namespace game
{

void ConsoleCountingText::SetInitialValue(Quad value, double percent)
{
    target = {value, percent};
}

bool ConsoleCountingText::SetText(
    std::string_view text, std::string_view font, std::string_view align, float spacing, bool forceUpdate)
{
    if (!font.empty())
        lastFont = std::string(font);
    if (!align.empty())
        lastAlign = std::string(align);
    // Named with its class, since a plain SetText would call this override again.
    return Drawable::SetText(base::Concat(Prefix, text, Postfix), lastFont, lastAlign, spacing, forceUpdate);
}

void ConsoleCountingText::SetValues(
    Quad value, double percent, bool animate, std::string_view font, std::string_view align)
{
    if (!font.empty())
        lastFont = std::string(font);
    if (!align.empty())
        lastAlign = std::string(align);
    if (value != 0)
        isGain = value > 0;
    const Values wanted{Quad::Abs(value), std::abs(percent)};
    if (!animate || (wanted.value == target.value && !tween.Active())) {
        tween.Stop();
        SetTint(BaseColor);
        ShowValues(wanted);
        return;
    }
    // Starts from what is on display, so a new target in the middle of a count causes no jump.
    start = shown;
    target = wanted;
    tween.Init(Bind<&ConsoleCountingText::Count>(this), engine::SimpleTween::QuadEaseOut, 0, 1, 1.5f);
    tween.OnFinish = Bind<&ConsoleCountingText::CountingEnded>(this);
    SetTint(isGain ? ValuePositiveColor : ValueNegativeColor);
}

void ConsoleCountingText::Count(float part)
{
    // From 100 to 500 a part of 0.25 shows 200.
    ShowValues({start.value + (target.value - start.value) * part,
        start.percent + (target.percent - start.percent) * double(part)});
}

void ConsoleCountingText::CountingEnded()
{
    SetTint(BaseColor);
    // Ends on the exact target, whatever rounding the steps had.
    ShowValues(target);
}

void ConsoleCountingText::ShowValues(const Values& values)
{
    shown = values;
    SetText(base::Concat(engine::Utils::FormatBigNumber(values.percent, true), "% ( ",
        engine::Utils::FormatBigNumber(values.value, true), " )"));
}

}
