/*
 * Shows a number and counts to a new one with a tween, or shows plain text in its place. SetValue
 * starts the tween, whose steps go through Count to ShowNumber. At the end SetValue runs once more
 * with the target and no animation, which restores the colour and reports the end. Texts set here
 * are then measured by KeepInWidth, which may set them again in the smaller font.
 */
#include "game/widgets/counting_text.h"

#include "base/text.h"
#include "engine/core/sound_player.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"

namespace game
{

namespace
{

constexpr std::int32_t risingSound = 89, fallingSound = 90;
constexpr float countingTime = 1.5f;

bool IsPlayPaused()
{
    const QuellaneGameInstance* party = Game::Instance().ActiveValdrunsInstance();
    return party && party->Controller()->Paused();
}

}

bool CountingText::SetText(
    std::string_view text, std::string_view font, std::string_view align, float spacing, bool forceUpdate)
{
    if (!font.empty())
        lastFont = std::string(font);
    if (!align.empty())
        lastAlign = std::string(align);
    const bool changed = Drawable::SetText(base::Concat(Prefix, text), lastFont, lastAlign, spacing, forceUpdate);
    KeepInWidth();
    return changed;
}

void CountingText::SetValue(Quad value, bool animate, std::string_view font, std::string_view align)
{
    if (!font.empty())
        lastFont = std::string(font);
    if (!align.empty())
        lastAlign = std::string(align);
    MarkAsAnimating(true);
    // The target of an idle number appears at once, also the one from SetInitialValue. While the
    // tween runs, the same target starts a new count from the number on screen.
    if (!animate || (value == target && !valueTween.Active())) {
        valueTween.Stop();
        SetTint(BaseColor);
        shown = value;
        ShowNumber(value);
        MarkAsAnimating(false);
        return;
    }
    // Begins at the number on screen, so a new value may come in mid-count. The tween covers the
    // difference: from 100 to 250 it runs from 0 to 150, and a change of 60 shows 160.
    start = shown;
    target = value;
    valueTween.Init(
        Bind<&CountingText::Count>(this), engine::SimpleTweenQuad::QuadEaseOut, 0, target - start, countingTime);
    valueTween.OnFinish = Bind<&CountingText::CountingEnded>(this);
    SetTint(target > start ? ValueUpColor : ValueDownColor);
    if (!IsPlayPaused())
        engine::SoundPlayer::Instance().PlaySound(target > start ? risingSound : fallingSound);
}

void CountingText::Count(Quad change)
{
    shown = start + change;
    ShowNumber(shown);
}

void CountingText::ShowNumber(Quad value)
{
    Drawable::SetText(base::Concat(Prefix, engine::Utils::FormatBigNumber(value, true)), lastFont, lastAlign);
    KeepInWidth();
}

void CountingText::KeepInWidth()
{
    // Calls Drawable::SetText directly because Text() already has the prefix. lastFont stays as it
    // is, so a shorter text gets the normal font back.
    if (maxWidth > 0 && (TextWidth() > float(maxWidth) || NumTextLines() > 1))
        Drawable::SetText(std::string(Text()), smallerFont, lastAlign);
}

void CountingText::EnableDynamicResizing(std::int32_t toWidth, std::string_view font)
{
    maxWidth = toWidth;
    smallerFont = std::string(font);
}

void CountingText::MarkAsAnimating(bool to)
{
    if (std::exchange(animating, to) != to)
        OnAnimationChanged(to);
}

void CountingText::SetTempFinalValueForSizing(std::optional<Quad> value)
{
    // shown isn't touched here, so RestoreOriginalValue can go back to it and let the tween go on.
    if (valueTween.Active())
        valueTween.Pause();
    ShowNumber(value.value_or(target));
}

void CountingText::RestoreOriginalValue()
{
    ShowNumber(shown);
    valueTween.Resume();
}

}
