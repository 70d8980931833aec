/*
 * Makes two arrow buttons and reports a click on either through OnButtonClicked, with true for the
 * right one. The constructor sets a first size. After another SetSize, Layout has to run again,
 * because the place of the right button depends on its width.
 */
#include "engine/ui/widgets/left_right_buttons.h"

#include "engine/ui/kit.h"

namespace engine
{

LeftRightButtons::LeftRightButtons()
    : left(AddButton(*this, "Button_SimpleYellow", "", {36, 72})),
      right(AddButton(*this, "Button_SimpleYellow", "", {36, 72})),
      leftIcon(AddGraphic(*left, "Icon_ScrollArrow")),
      rightIcon(AddGraphic(*right, "Icon_ScrollArrow"))
{
    left->OnClick = Bind(this, [this] { OnButtonClicked(false); });
    right->OnClick = Bind(this, [this] { OnButtonClicked(true); });
    // The arrows ignore the mouse so that it reaches the buttons under them.
    leftIcon->SetMouseEnabled(false);
    rightIcon->SetMouseEnabled(false);
    rightIcon->SetScaleX(-1);
    SetSize(36, 72);
}

void LeftRightButtons::SetSize(float buttonWidth, float buttonHeight)
{
    for (const Ref<DrawableButton>& button : {left, right})
        button->SetDimensions(std::int32_t(buttonWidth), std::int32_t(buttonHeight));
    const float width = std::abs(leftIcon->Width());
    // An icon 20 wide in a button of 36 gets x 8; the flipped one is put at 28 and so covers 8 to
    // 28 as well.
    const Vector2 at{(buttonWidth - width) / 2, (float(left->FaceHeight()) - leftIcon->Height()) / 2 - 2};
    leftIcon->SetPosition(at);
    rightIcon->SetPosition({buttonWidth - at.x, at.y}); // flipped, it begins at its right edge
}

void LeftRightButtons::Layout(float width)
{
    right->SetX(width - left->X() - right->Width());
}

void LeftRightButtons::Enable(DrawableButton& button, Drawable& icon, bool to)
{
    button.SetEnabled(to);
    icon.SetGreyscale(!to);
}

}
