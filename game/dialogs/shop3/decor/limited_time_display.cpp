/*
 * Shows a clock beside a title and the remaining time, on a dark band that fades out at its end.
 * Init starts a timer in real time that rewrites the time as the seconds change and calls OnOver
 * at the end. Layout measures the texts, so it has to come after Init, and Clear stops the timer.
 */
#include "game/dialogs/shop3/decor/limited_time_display.h"

#include "engine/core/util/utils_time.h"
#include "engine/display/scaling_text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr Color bandColor{0, 0, 0, 0.6f};

}

LimitedTimeDisplay::LimitedTimeDisplay()
    : band(engine::AddBox(*this, {}, bandColor)),
      fade(engine::AddBox(*this, {}, bandColor)),
      clock(engine::AddIcon(*this, "Icon_ValdrunShowUpcoming", {BaseHeight, BaseHeight})),
      titleText(New<engine::ScalingText>()),
      timeText(New<engine::ScalingText>())
{
    addChild(titleText);
    addChild(timeText);
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void LimitedTimeDisplay::Init(const engine::SimpleTimeRemaining& left, std::string_view title, Title is)
{
    remaining = left;
    const std::string_view shown = title.empty() ? "shop_limited_time" : title;
    titleText->SetTint(UIConstants::Yellow);
    titleText->SetText(
        is == Title::Key ? game::Text(Symbol(shown), "Only for a while") : std::string(shown), "Zhavarr18");
    // The lambda looks up OnOver only when the time is up, so OnOver may be set after Init.
    timer.Start(float(remaining.TimeRemaining()), Bind(this, [this] { OnOver(); }), engine::Repeat::Once,
        engine::FrameTime::Real);
    timer.OnSecondsChanged = Bind<&LimitedTimeDisplay::ShowTime>(this);
    ShowTime();
}

void LimitedTimeDisplay::ShowTime()
{
    timeText->SetText(engine::Utils::FormatTime(remaining.TimeRemaining(), true, true), "Zhavarr22");
}

void LimitedTimeDisplay::Layout(float height, float scale)
{
    // The rows lie one scale apart: at height 40 and scale 1, half is 19, the title ends at 19 and
    // the time starts at 20.
    const float half = (height - 1 - scale) / 2, margin = 4 * scale;
    clock->SetSize(height, height, 4);
    titleText->LayoutSize(0, half);
    timeText->LayoutSize(0, half);
    titleText->SetPosition({height + margin, half - titleText->TextHeight()});
    timeText->SetPosition({height + margin, (height - 1 + scale) / 2});
    const float end = height + margin + std::max(titleText->TextWidth(), timeText->TextWidth());
    // The band starts at the middle of the clock: with height 40, scale 1 and texts 100 wide, it
    // runs from 20 to 144 and the fade ends at 160.
    const auto dark = std::int32_t(end - height / 2), fading = std::int32_t(16 * scale);
    band->SetPosition({height / 2, 0});
    band->Sprite().SetAsBox(dark, std::int32_t(height), bandColor);
    fade->SetPosition({height / 2 + float(dark), 0});
    fade->Sprite().SetAsBox(fading, std::int32_t(height), bandColor, Color::Clear, true);
    size = {fade->X() + float(fading), height};
}

void LimitedTimeDisplay::Clear()
{
    timer.Stop();
    titleText->Clear();
    timeText->Clear();
}

}
