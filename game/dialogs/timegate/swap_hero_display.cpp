/*
 * Lays heroes out in centred rows that fill from the bottom up, reusing the icons of earlier
 * calls.
 */
#include "game/dialogs/timegate/swap_hero_display.h"

#include "game/dialogs/timegate/hero_icon.h"

namespace game
{

namespace
{

constexpr std::size_t inRow = 5;
constexpr float gap = 3;

}

void SwapHeroDisplay::Init(std::span<Hero* const> heroes)
{
    RemoveAllChildren();
    shown = std::min(heroes.size(), Most);
    while (icons.size() < shown)
        icons.push_back(New<HeroIcon>());
    for (std::size_t i = 0; i < shown; ++i) {
        icons[i]->Init(*heroes[i]);
        addChild(icons[i]);
    }
}

void SwapHeroDisplay::Layout(float width)
{
    const std::size_t rows = (shown + inRow - 1) / inRow;
    const float side = std::floor((width - gap * float(inRow + 1)) / float(inRow)), step = side + gap;
    // A width of 200 gives a side of 36 and a step of 39. Seven heroes then take two rows, 75
    // high; the upper one holds two icons and starts at 62. No heroes give a height of 0.
    size = {width, std::max(0.f, step * float(rows) - gap)};
    for (std::size_t i = 0; i < shown; ++i) {
        const std::size_t row = i / inRow, own = std::min(shown - row * inRow, inRow);
        const float left = std::floor((width - step * float(own) + gap) / 2);
        icons[i]->Layout(side);
        icons[i]->SetPosition({left + step * float(i % inRow), step * float(rows - 1 - row)});
    }
}

}
