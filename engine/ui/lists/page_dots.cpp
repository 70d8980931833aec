/*
 * Keeps a dot for each page and marks the current one, leaving the graphic, size and looks of a
 * dot to subclasses. A click just calls OnDotClicked; the mark moves when SetCurrentPage is
 * called. Place remembers size and step, so SetPageCount can put new dots in line with them.
 */
#include "engine/ui/lists/page_dots.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/uniform_scaled_graphic.h"

namespace engine
{

void PageDots::SetPageCount(std::int32_t pages)
{
    // Dots that stay are kept with their handlers; just the surplus is removed or the lack filled.
    while (std::int32_t(dots.size()) > pages) {
        removeChild(dots.back());
        dots.pop_back();
    }
    while (std::int32_t(dots.size()) < pages) {
        const Ref<Drawable>& dot = dots.emplace_back(MakeDot());
        dot->Events().MouseClick.Add(Bind<&PageDots::Clicked>(this));
        dot->Events().MouseEnter.Add(Bind<&PageDots::Entered>(this));
        dot->Events().MouseExit.Add(Bind<&PageDots::Exited>(this));
        addChild(dot);
    }
    // New dots have no look yet.
    SetCurrentPage(current);
    Place();
}

// The page isn't limited to the dots there are. If it lies outside, none is shown as current.
void PageDots::SetCurrentPage(std::int32_t page)
{
    current = page;
    for (std::size_t i = 0; i < dots.size(); ++i)
        Show(*dots[i], LookOf(std::int32_t(i)));
}

void PageDots::Place(Vector2 size, Vector2 step)
{
    dotSize = size;
    dotStep = step;
    for (std::size_t i = 0; i < dots.size(); ++i) {
        Resize(*dots[i], size);
        dots[i]->SetXYUnrounded(step * float(i));
    }
    // The last dot has no gap after it: three dots of 32 with a step of 42 take 2 * 42 + 32 = 116.
    total = dots.empty() ? Vector2() : step * float(dots.size() - 1) + size;
}

std::int32_t PageDots::IndexOf(const Drawable& dot) const
{
    return std::int32_t(std::ranges::find(dots, &dot, &Ref<Drawable>::Get) - dots.begin());
}

void PageDots::Clicked(Drawable& dot)
{
    OnDotClicked(IndexOf(dot));
}

void PageDots::Entered(Drawable& dot)
{
    // The current dot keeps its look under the mouse.
    if (IndexOf(dot) != current)
        Show(dot, Look::Hovered);
}

void PageDots::Exited(Drawable& dot)
{
    Show(dot, LookOf(IndexOf(dot)));
}

// --- Three looks

Ref<Drawable> RoundDots::MakeDot()
{
    return New<UniformScaledGraphic>(DotGraphic(), 1, 1);
}

void RoundDots::Resize(Drawable& dot, Vector2 size)
{
    constexpr float mostEnlarged = 4;
    static_cast<UniformScaledGraphic&>(dot).SetSize(size.x, size.y, mostEnlarged);
}

static constexpr float usualSize = 32, usualGap = 10;

CarouselDots::CarouselDots(std::string_view graphic) : RoundDots(graphic)
{
    // There are no dots yet, so this just sets size and step for the first SetPageCount.
    SetSize(usualSize);
}

void CarouselDots::SetSize(float dotSize)
{
    // The gap keeps the ratio of 10 to 32: dots of 16 get a gap of 5 and a step of 21.
    Place({dotSize, dotSize}, {dotSize + dotSize / usualSize * usualGap, 0});
}

void CarouselDots::Show(Drawable& dot, Look look)
{
    // The look's number is the frame, so the order of the enum must match the graphic: other,
    // current, hovered.
    static_cast<UniformScaledGraphic&>(dot).SetGraphicByName(DotGraphic(), std::int32_t(look));
}

void CarouselDots2::Layout(std::int32_t dotWidth, std::int32_t dotHeight, std::int32_t padding)
{
    Place({float(dotWidth), float(dotHeight)}, {float(dotWidth + padding), 0});
}

Ref<Drawable> CarouselDots2::MakeDot()
{
    const auto dot = New<Drawable>(DotGraphic());
    dot->SetNineRect(CenterNineRect);
    return dot;
}

void CarouselDots2::Resize(Drawable& dot, Vector2 size)
{
    dot.SetWidth(size.x);
    dot.SetHeight(size.y);
}

void CarouselDots2::Show(Drawable& dot, Look look)
{
    dot.SetTint(Color::FromHex(look == Look::Current ? 0xeeb552 : look == Look::Hovered ? 0xa98fd0 : 0x6d5590));
}

void Beads::Show(Drawable& dot, Look look)
{
    dot.SetTint(Color::FromHex(look == Look::Current ? 0xffc24d : look == Look::Hovered ? 0xcdbfe0 : 0x8f82a6));
}

}
