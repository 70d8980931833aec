/*
 * Lights one dot in a row and fades between two. The dots come from a list that only grows, so a
 * shorter row leaves some unused. Layout has to follow Init, as it scales and arranges just those
 * in use.
 */
#include "game/dialogs/shop3/decor/dot_display.h"

namespace game
{

namespace
{

constexpr float notSelectedAlpha = 0.5f, selectedAlpha = 1;

}

DotDisplay::DotDisplay() : row(New<MultiItemDisplay<engine::Drawable>>())
{
    addChild(row);
}

void DotDisplay::Init(std::int32_t count)
{
    Clear();
    dotCount = std::max(0, count);
    while (std::ssize(dots) < dotCount)
        dots.push_back(New<engine::Drawable>("circle_8"));
    for (std::int32_t i = 0; i < dotCount; ++i) {
        dots[std::size_t(i)]->SetAlpha(notSelectedAlpha);
        row->Add(*dots[std::size_t(i)]);
    }
    SetSelected(0, 1);
}

void DotDisplay::SetSelected(std::int32_t dot, float amount)
{
    const float part = std::clamp(amount, 0.f, 1.f);
    // At an amount of 0.4 the old dot has 0.8 and the new one 0.7. The new one is set last, so
    // that it ends up bright if both are the same.
    SetDotAlpha(selectedDot, std::lerp(selectedAlpha, notSelectedAlpha, part));
    SetDotAlpha(dot, std::lerp(notSelectedAlpha, selectedAlpha, part));
    if (part == 1)
        selectedDot = dot;
}

void DotDisplay::SetDotAlpha(std::int32_t dot, float alpha)
{
    // The selected dot may stem from a longer row before, beyond the present one.
    if (dot >= 0 && dot < dotCount)
        dots[std::size_t(dot)]->SetAlpha(alpha);
}

void DotDisplay::Layout(float gap, float scale)
{
    for (std::int32_t i = 0; i < dotCount; ++i)
        dots[std::size_t(i)]->SetScale(scale);
    row->LayoutSize(gap, 0);
}

void DotDisplay::Clear()
{
    row->Clear();
    dotCount = 0;
}

}
