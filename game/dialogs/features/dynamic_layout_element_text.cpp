/*
 * Shows a fixed text or counts down seconds and then runs the element's actions. Init sets the
 * text and the timer; Update takes off whole seconds and writes the new time. The text from the
 * data stays until the first second has been counted.
 */
#include "game/dialogs/features/dynamic_layout_element_text.h"

#include "engine/core/util/utils_time.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/layout_def.h"
#include "game/dialogs/features/dynamic_layout_panel.h"

namespace game
{

namespace
{

constexpr std::int32_t usualWidth = 800, usualHeight = 300;

engine::Utils::TimeResolution ResolutionOf(Symbol name)
{
    using enum engine::Utils::TimeResolution;
    return name == "days"_sym ? Days : name == "hours"_sym ? Hours : name == "minutes"_sym ? Minutes : Seconds;
}

}

void DynamicLayoutElementText::Init(LayoutElementData& element)
{
    DynamicLayoutElement::Init(element);
    SetTextAreaWidth(float(element.Width < 0 ? usualWidth : element.Width));
    SetTextAreaHeight(float(element.Height < 0 ? usualHeight : element.Height));
    SetText(element.Text, FontName(), element.TextAlign);
    SetTint(element.FontColor);
    secondsLeft = std::max<std::int64_t>(0, element.Timer);
}

void DynamicLayoutElementText::Update(float elapsed)
{
    if (secondsLeft == 0)
        return;
    const QuellaneGameInstance* const party = Panel().GameInstance();
    // Takes the game's speed out again: at a multiplier of 2, an elapsed 0.5 counts as 0.25.
    uncounted += elapsed / (party ? party->CurrentTimeScaleMultiplier() : 1);
    if (uncounted <= 1)
        return;
    // A long frame can take several seconds at once: 2.5 takes two and keeps 0.5 for the next
    // update.
    while (uncounted > 1 && secondsLeft > 0) {
        --uncounted;
        --secondsLeft;
    }
    SetText(TimeText(), FontName(), Data().TextAlign);
    // Runs once, as the check at the top ends every later update.
    if (secondsLeft == 0)
        HandleActions(Data().Actions);
}

std::string DynamicLayoutElementText::TimeText() const
{
    if (Data().TimerMode == "countdown"_sym)
        return engine::Utils::FormatFixedSizeCountdown(float(secondsLeft));
    return engine::Utils::FormatTime2(
        std::int32_t(secondsLeft), ResolutionOf(Data().TimerResolution), Data().TimerMode == "abrv"_sym);
}

}
