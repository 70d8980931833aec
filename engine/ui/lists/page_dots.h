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
    explicit PageDots(std::string_view graphic) : graphic(graphic) { }
    const std::string& DotGraphic() const { return graphic; }
    // Places the dots, `step` apart.
    void Place(Vector2 size, Vector2 step);
    enum class Look : std::int32_t { Other, Current, Hovered };
    virtual void Show(Drawable& dot, Look look) = 0;
    virtual Ref<Drawable> MakeDot() = 0;
    virtual void Resize(Drawable& dot, Vector2 size) = 0;

private:
    void Place() { Place(dotSize, dotStep); }
    void Clicked(Drawable& dot);
    void Entered(Drawable& dot);
    void Exited(Drawable& dot);
    Look LookOf(std::int32_t index) const { return index == current ? Look::Current : Look::Other; }
    std::int32_t IndexOf(const Drawable& dot) const;

    std::string graphic;
    std::vector<Ref<Drawable>> dots;
    std::int32_t current = 0;
    Vector2 dotSize;
    Vector2 dotStep;
    Vector2 total;
};

class RoundDots : public PageDots
{
protected:
    using PageDots::PageDots;
    Ref<Drawable> MakeDot() override;
    void Resize(Drawable& dot, Vector2 size) override;
};

// The graphic has a frame for each look.
class CarouselDots : public RoundDots
{
public:
    explicit CarouselDots(std::string_view graphic);
    void SetSize(float dotSize); // gaps grow with it

private:
    void Show(Drawable& dot, Look look) override;
};

// A white graphic, stretched and coloured.
// Nothing in the game makes one yet.
class CarouselDots2 : public PageDots
{
public:
    explicit CarouselDots2(std::string_view graphic) : PageDots(graphic) { }
    // After the pane's layout, before the carousel's.
    void Layout(std::int32_t dotWidth, std::int32_t dotHeight, std::int32_t padding);

private:
    Ref<Drawable> MakeDot() override;
    void Resize(Drawable& dot, Vector2 size) override;
    void Show(Drawable& dot, Look look) override;
};

// In a column.
class Beads : public RoundDots
{
public:
    Beads() : RoundDots("ShopPagePip") { }
    void Layout(float size, float gap) { Place({size, size}, {0, size + gap}); }

private:
    void Show(Drawable& dot, Look look) override;
};

}
