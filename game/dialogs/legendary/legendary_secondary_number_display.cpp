/*
 * Shows an icon with a title and, under it, either a fixed amount or a running countdown. InitTime
 * goes through Init, which stops an earlier countdown so that it can't write over the new text.
 * Once the time is over the display hides itself, and its user must make it visible again.
 */
#include "game/dialogs/legendary/legendary_secondary_number_display.h"

#include "engine/core/util/utils_time.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float iconSize = 44, gap = 8;

std::string InWords(std::int32_t seconds)
{
    constexpr std::int32_t hour = 3600;
    // The flag changes exactly at the hour: 3599 seconds set it, 3600 don't.
    return engine::Utils::FormatTime(seconds, seconds < hour);
}

}

LegendarySecondaryNumberDisplay::LegendarySecondaryNumberDisplay()
    : icon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      title(engine::AddLabel(*this, "", "Verdana14", {.at = {iconSize + gap, 4}})),
      amount(engine::AddLabel(
          *this, "", "Verdana14", {.at = {iconSize + gap, iconSize / 2}, .color = Color::FromHex(0xFFDF7E)})),
      countdown(*amount)
{
    countdown.Format = InWords;
    countdown.OnOver = Bind(this, [this] { SetVisible(false); });
}

void LegendarySecondaryNumberDisplay::Init(
    std::int32_t iconGraphicID, std::string_view titleText, std::string_view amountText)
{
    countdown.Stop();
    icon->Clear();
    icon->SetGraphicByID(iconGraphicID);
    engine::ChangeText(*title, titleText);
    engine::ChangeText(*amount, amountText);
}

void LegendarySecondaryNumberDisplay::InitTime(
    std::int32_t iconGraphicID, std::string_view titleText, float secondsLeft)
{
    Init(iconGraphicID, titleText, "");
    countdown.Init(engine::SimpleTimeRemaining(secondsLeft), "$time");
}

float LegendarySecondaryNumberDisplay::Width() const
{
    // The wider text counts: with 90.4 and 60 the width is 44 + 8 + 91 = 143.
    return iconSize + gap + std::ceil(std::max(title->TextWidth(), amount->TextWidth()));
}

float LegendarySecondaryNumberDisplay::Height() const
{
    return iconSize;
}

}
