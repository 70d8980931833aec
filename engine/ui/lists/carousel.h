#pragma once

#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "engine/ui/lists/carousel_pane.h"
#include "engine/ui/lists/page_dots.h"

namespace engine
{

class LeftRightButtons;

// The arrows and marks around a carousel's pages, and the stick: at the edge of a page the stick turns the page.
class CarouselBase : public Drawable, public IGamepadElementOwner
{
public:
    base::Object& AsObject() override { return *this; }

    // Each is made by the first call of its Add method; later calls show it again, as it was.
    Ref<LeftRightButtons> Buttons;
    Ref<CarouselDots> Dots;
    Ref<CarouselDots2> Dots2;
    void AddButtons();
    void AddDots(std::string_view graphic);
    void AddDots2(std::string_view graphic);
    void RemoveButtons();
    // After the pane's layout, and after setting the sizes of buttons and dots.
    void Layout(float width, float height, float extraDotSpacing = 0);

    bool OnGamepadOwnerAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick) override;

protected:
    CarouselBase(CarouselPaneBase& pane, std::int32_t maskLayer);

private:
    void CurrentPageChanged(std::int32_t page);
    void PageCountChanged(std::int32_t pages);
    void EnableButtons();
    void ButtonClicked(bool right) { pane.ScrollDirection(right, true); }
    void DotClicked(std::int32_t page) { pane.SetPage(page, false, true); }

    CarouselPaneBase& pane; // a child
};

// Pages with buttons and dots. Fill and lay out the pane first.
template <class TData, class TItem>
class Carousel : public CarouselBase
{
public:
    explicit Carousel(std::int32_t maskLayer) : Carousel(New<CarouselPane<TData, TItem>>(), maskLayer) { }
    const Ref<CarouselPane<TData, TItem>> Pane;

private:
    Carousel(const Ref<CarouselPane<TData, TItem>>& made, std::int32_t maskLayer)
        : CarouselBase(*made, maskLayer),
          Pane(made)
    {
    }
};

}
