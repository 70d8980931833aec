/*
 * Shows heroes in a horizontal scroll window between two arrows. Layout fixes the area, Init fills
 * and centres the row in it, and each scroll updates which arrow can be pressed.
 */
#include "game/dialogs/timegate/swap_hero_display_scroll.h"

#include "engine/ui/scroll/scroll_window.h"
#include "engine/ui/widgets/left_right_buttons.h"
#include "game/dialogs/timegate/hero_icon.h"

namespace game
{

namespace
{

constexpr float iconSize = SwapHeroDisplayScroll::FixedHeight, gap = 3, arrowWidth = 22;
constexpr float atStart = 0.03f, atEnd = 0.97f; // scroll positions that count as the start and the end

}

SwapHeroDisplayScroll::SwapHeroDisplayScroll()
    : heroIcons(New<engine::ScrollWindow<Hero*, HeroIcon>>()),
      arrows(New<engine::LeftRightButtons>())
{
    heroIcons->SetHorz(true);
    heroIcons->RemoveScrollBar();
    heroIcons->LendFromPool(Bind<&SwapHeroDisplayScroll::FillIcon>(this));
    heroIcons->ScrollPane().OnScroll.Add(Bind<&SwapHeroDisplayScroll::Scrolled>(this));
    addChild(heroIcons);
    arrows->SetSize(arrowWidth, iconSize);
    arrows->OnButtonClicked = Bind<&SwapHeroDisplayScroll::Step>(this);
    addChild(arrows);
}

void SwapHeroDisplayScroll::Init(std::span<Hero* const> heroes)
{
    heroIcons->SetItems(heroes, std::int32_t(iconSize + gap), std::int32_t(iconSize));
    heroIcons->SetScrollPercent(0, true);
    // The last icon has no gap behind it: five heroes take 192, so an area of 300 shifts them by
    // 54. A row that is too long starts at the area's edge.
    const float room = area.width - (float(heroes.size()) * (iconSize + gap) - gap);
    heroIcons->SetX(area.x + std::max(0.f, std::floor(room / 2)));
    arrows->SetVisible(heroIcons->ScrollPane().GetScrollHeight() > 0);
    // Sets the arrows for the new heroes even if going back to the start caused no scroll event.
    Scrolled();
}

void SwapHeroDisplayScroll::FillIcon(HeroIcon& icon, Hero* const& hero)
{
    icon.Init(*hero);
    icon.Layout(iconSize);
}

void SwapHeroDisplayScroll::Layout(float width)
{
    arrows->Layout(width);
    area = {arrowWidth + gap, 0, width - 2 * (arrowWidth + gap), iconSize};
    heroIcons->SetPosition(area.Position());
    heroIcons->Layout(std::int32_t(area.width), std::int32_t(iconSize), 1, {}, false);
}

// Brings the icon that the edge cuts into view, or the next one if half of it is there already.
void SwapHeroDisplayScroll::Step(bool right)
{
    constexpr float step = iconSize + gap;
    auto& pane = heroIcons->ScrollPane();
    const float start = pane.CurrentScrollAmount(), end = start + float(pane.VisibleHeight());
    // Icons repeat every 39 pixels. With a start of 50 and 200 visible, the right edge is at 250,
    // 16 into an icon, so a step right moves 23. A step left finds only 11 to uncover, no more
    // than half a step, and moves 50, to the very start.
    float by = right ? step - std::fmod(end, step) : std::fmod(start, step);
    if (by <= step / 2)
        by += step;
    heroIcons->ScrollPixelAmount(std::int32_t(right ? by : -by), false);
}

void SwapHeroDisplayScroll::Scrolled()
{
    const float percent = heroIcons->GetScrollPercent();
    arrows->SetLeftButtonEnabled(percent > atStart);
    arrows->SetRightButtonEnabled(percent < atEnd);
}

}
