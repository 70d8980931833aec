/*
 * Shows a page of areas as circles along a progress bar, with an indicator for changing the area
 * beneath them. The base's children are dropped and its Init and Layout are not called; only its
 * level fields, LookOf and PageOf stay in use. Layout derives every size from the width.
 */
#include "game/hud/topbar/console_area_level_bar.h"

#include "engine/ui/widgets/console_progress_bar.h"
#include "game/battle/area_level.h"
#include "game/console/menu/console_change_area_indicator.h"
#include "game/hud/topbar/console_area_level_bar_marker.h"

namespace game
{

namespace
{

constexpr std::int32_t baseWidth = 562;

}

ConsoleAreaLevelBar::ConsoleAreaLevelBar(OstvarsGameController& controller)
    : AreaLevelBar(controller),
      progress(New<engine::ConsoleProgressBar>(
          "MainScreen_AreaBG", "MainScreen_ProgressBar_Green", "MainScreen_AreaBorder")),
      changeIndicator(New<ConsoleChangeAreaIndicator>(controller))
{
    RemoveAllChildren();
    addChild(progress);
    for (std::int32_t i = 0; i < PageSize; ++i) {
        circles.push_back(New<ConsoleAreaLevelBarMarker>());
        addChild(circles.back());
    }
    addChild(changeIndicator);
}

void ConsoleAreaLevelBar::Init(
    AreaLevel* current, std::int32_t highestAvailableLevel, std::optional<std::int32_t> firstLevel)
{
    // LookOf is told only a place on the page, so the three level fields must be set before the
    // loop.
    currentLevel = current ? current->Level() : 1;
    highestLevel = highestAvailableLevel;
    firstLevelShown = firstLevel.value_or(PageOf(currentLevel));
    for (std::int32_t i = 0; i < PageSize; ++i)
        circles[std::size_t(i)]->Init(LookOf(i));
    // The bar is cut in sixths because Layout puts the circles on the sixths. With levels from 6
    // shown and 8 the highest, 3 are open and 3 / 6 ends the fill at the third circle. Five or
    // more fill it.
    const std::int32_t open = highestLevel - firstLevelShown + 1;
    progress->UpdateBar(open > 0 && open < PageSize ? double(open) / (PageSize + 1) : 1, false);
}

void ConsoleAreaLevelBar::Layout(std::int32_t width, std::int32_t)
{
    const float scale = float(width) / baseWidth;
    changeIndicator->Layout(width, scale);
    changeIndicator->SetY(scale * 68);
    const auto markerSize = std::int32_t(scale * 55);
    const float barHeight = progress->BorderHeight * scale;
    progress->Layout(width, std::int32_t(barHeight));
    progress->SetY((float(markerSize) - barHeight) / 2);
    // At a width of 562 the scale is 1, the step 93, and the circles' middles lie at x = 93 to 465
    // and y = 27.
    const std::int32_t step = width / (PageSize + 1);
    for (std::int32_t i = 0; i < PageSize; ++i) {
        circles[std::size_t(i)]->Layout(markerSize);
        circles[std::size_t(i)]->SetScale(scale);
        circles[std::size_t(i)]->SetPosition({float(step * (i + 1)), float(markerSize / 2)});
    }
}

void ConsoleAreaLevelBar::Update(float elapsed)
{
    changeIndicator->Update(elapsed);
}

}
