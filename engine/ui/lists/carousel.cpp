/*
 * Puts optional arrows and page dots around a pane that does the scrolling and owns the current
 * page. Clicks and the left stick go to the pane, and its two events come back here to update
 * whichever controls exist. No page number is kept here, so the controls can't disagree with a
 * second copy.
 */
#include "engine/ui/lists/carousel.h"

#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/widgets/left_right_buttons.h"

namespace engine
{

CarouselBase::CarouselBase(CarouselPaneBase& pane, std::int32_t maskLayer) : pane(pane)
{
    addChild(&pane);
    pane.SetMaskLayer(maskLayer);
    pane.OnCurrentPageChangeStart.Add(Bind<&CarouselBase::CurrentPageChanged>(this));
    pane.OnPageCountChanged.Add(Bind<&CarouselBase::PageCountChanged>(this));
    IsGamepadTraversible = true;
}

// The buttons are made at the first call and kept after RemoveButtons, which only detaches them.
// They still follow the pane's events meanwhile, so adding them again needs no update.
void CarouselBase::AddButtons()
{
    if (!Buttons) {
        Buttons = New<LeftRightButtons>();
        Buttons->OnButtonClicked = Bind<&CarouselBase::ButtonClicked>(this);
        EnableButtons();
    }
    addChild(Buttons);
}

void CarouselBase::RemoveButtons()
{
    if (Buttons)
        removeChild(Buttons);
}

void CarouselBase::AddDots(std::string_view graphic)
{
    if (!Dots) {
        Dots = New<CarouselDots>(graphic);
        Dots->OnDotClicked = Bind<&CarouselBase::DotClicked>(this);
        // Dots may be added long after the pane was filled, so they fetch the state whose events
        // they missed.
        Dots->SetPageCount(pane.PageCount());
        Dots->SetCurrentPage(pane.GetPage());
    }
    addChild(Dots);
}

void CarouselBase::AddDots2(std::string_view graphic)
{
    if (!Dots2) {
        Dots2 = New<CarouselDots2>(graphic);
        Dots2->OnDotClicked = Bind<&CarouselBase::DotClicked>(this);
        Dots2->SetPageCount(pane.PageCount());
        Dots2->SetCurrentPage(pane.GetPage());
    }
    addChild(Dots2);
}

// --- Events of the pane

void CarouselBase::CurrentPageChanged(std::int32_t page)
{
    EnableButtons();
    if (Dots)
        Dots->SetCurrentPage(page);
    if (Dots2)
        Dots2->SetCurrentPage(page);
}

void CarouselBase::PageCountChanged(std::int32_t pages)
{
    // A new count can make the current page the last one, or no longer the last, without any page
    // change.
    EnableButtons();
    if (Dots)
        Dots->SetPageCount(pages);
    if (Dots2)
        Dots2->SetPageCount(pages);
}

void CarouselBase::EnableButtons()
{
    if (!Buttons)
        return;
    Buttons->SetLeftButtonEnabled(!pane.FirstPage());
    Buttons->SetRightButtonEnabled(!pane.LastPage());
}

// Uses the current sizes of pane and controls, so call it again after they change. A pane of 400
// in a width of 500 starts at 50. Only Dots heeds the extra spacing, which moves it down if
// positive.
void CarouselBase::Layout(float width, float height, float extraDotSpacing)
{
    pane.SetPosition({(width - pane.Width()) / 2, 0});
    if (Buttons) {
        Buttons->Layout(width);
        Buttons->SetPosition({0, (pane.Height() - Buttons->Height()) / 2});
    }
    if (Dots)
        Dots->SetPosition({(width - Dots->Width()) / 2, height - Dots->Height() + extraDotSpacing});
    if (Dots2)
        Dots2->SetPosition({(width - Dots2->Width()) / 2, height - Dots2->Height()});
}

bool CarouselBase::OnGamepadOwnerAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick)
{
    if (axis != GamepadAxis::LeftStick || mode != GamepadAxisMode::Impulse)
        return false;
    // The selection goes first, and a page is turned only when it couldn't move. The result is
    // true even if nothing happened, as for an unused push up or down, so the caller doesn't try
    // to move the selection a second time.
    if (GamepadManager::Instance().Moved(GamepadUtils::SnapVector(stick), false))
        return true;
    const AxisDirection direction = GamepadUtils::GetDirectionFromVector(stick);
    if (direction == AxisDirection::Left || direction == AxisDirection::Right)
        pane.ScrollDirection(direction == AxisDirection::Right, true);
    return true;
}

}
