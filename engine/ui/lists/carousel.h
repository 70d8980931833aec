#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "engine/ui/lists/carousel_pane.h"

namespace engine
{

class CarouselDots : public Drawable
{
public:
    void SetSize(float);
};

class CarouselDots2 : public Drawable
{
public:
    // After the pane's layout, before the carousel's.
    void Layout(std::int32_t dotWidth, std::int32_t dotHeight, std::int32_t padding);
};

template <class TData, class TItem>
class Carousel : public Drawable, public IGamepadElementOwner
{
public:
    explicit Carousel(std::int32_t maskLayer);
    Ref<CarouselPane<TData, TItem>> Pane;
    void AddButtons();
    void AddDots(std::string_view graphic);
    void AddDots2(std::string_view graphic);
    void RemoveButtons();
    Ref<LeftRightButtons> Buttons;
    Ref<CarouselDots> Dots;
    Ref<CarouselDots2> Dots2;
    void Layout(float width, float height, float extraDotSpacing);
};

}
