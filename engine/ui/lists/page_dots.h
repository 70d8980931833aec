#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

// A dot for each page; a click asks for that page.
class PageDots : public Drawable
{
public:
    Callback<void(std::int32_t page)> OnDotClicked;
    void SetPageCount(std::int32_t pages);
    void SetCurrentPage(std::int32_t page);
    float Width() const override { return total.x; }
    float Height() const override { return total.y; }

protected:
    explicit PageDots(std::string_view graphic, const Rect& nineRect = {}) : graphic(graphic), nineRect(nineRect) { }
    // Each as far from the last one as `step` says.
    void Place(Vector2 size, Vector2 step);
    enum class Look : std::int32_t { Other, Current, Hovered };
    virtual void Show(Drawable& dot, Look look) = 0;

private:
    void Place() { Place(dotSize, dotStep); }
    void Clicked(Drawable& dot);
    void Entered(Drawable& dot);
    void Exited(Drawable& dot);
    Look LookOf(std::int32_t index) const { return index == current ? Look::Current : Look::Other; }
    std::int32_t IndexOf(const Drawable& dot) const;

    std::string graphic;
    Rect nineRect;
    std::vector<Ref<Drawable>> dots;
    std::int32_t current = 0;
    Vector2 dotSize;
    Vector2 dotStep;
    Vector2 total;
};

// The graphic has a frame for each look.
class CarouselDots : public PageDots
{
public:
    explicit CarouselDots(std::string_view graphic);
    void SetSize(float dotSize); // gaps grow with it

private:
    void Show(Drawable& dot, Look look) override;
};

// A white graphic, stretched and coloured.
class CarouselDots2 : public PageDots
{
public:
    explicit CarouselDots2(std::string_view graphic) : PageDots(graphic, CenterNineRect) { }
    // After the pane's layout, before the carousel's.
    void Layout(std::int32_t dotWidth, std::int32_t dotHeight, std::int32_t padding);

protected:
    void Show(Drawable& dot, Look look) override;
};

}
