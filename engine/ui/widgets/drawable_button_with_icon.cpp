/*
 * Stacks an icon on a button and passes the button's clicks on to OnClicked.
 */
#include "engine/ui/widgets/drawable_button_with_icon.h"

#include "engine/display/drawable_button.h"

namespace engine
{

DrawableButtonWithIcon::DrawableButtonWithIcon() : button(New<DrawableButton>()), icon(New<UniformScaledGraphic>())
{
    IsGamepadTraversible = true;
    button->SetMinimumClickRegionSize(40);
    button->OnClick = Bind<&DrawableButtonWithIcon::Clicked>(this);
    // The icon lies over the button, so it must not take the mouse, or presses on it would miss
    // the button.
    icon->SetMouseEnabled(false);
    icon->SetMouseChildren(false);
    addChild(button);
    addChild(icon);
}

void DrawableButtonWithIcon::Init(std::string_view buttonGraphic, std::string_view iconGraphic)
{
    button->Init(buttonGraphic, "");
    icon->SetGraphicByName(iconGraphic);
}

void DrawableButtonWithIcon::Layout(std::int32_t width, std::int32_t height, std::int32_t iconSize)
{
    button->SetDimensions(width, height);
    icon->SetSize(float(iconSize), float(iconSize));
    // FaceHeight is read after SetDimensions. A width of 100, a face of 40 and an icon of 24 put
    // the icon at 38, 8.
    icon->SetPosition({float(width - iconSize) / 2, float(button->FaceHeight() - iconSize) / 2});
}

Drawable& DrawableButtonWithIcon::Background() const
{
    return button->Background();
}

}
