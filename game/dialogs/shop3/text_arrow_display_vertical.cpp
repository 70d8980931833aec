/*
 * Draws a sort button whose colour and arrow show the current direction. SetDirection is the one
 * place that turns a direction into looks, and Init, Clicked and Layout all go through it. It does
 * not call OnClick, so code can set a direction without setting off the click handler.
 */
#include "game/dialogs/shop3/text_arrow_display_vertical.h"

#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float height = 32, arrowSize = 14; // unscaled

}

TextArrowDisplayVertical::TextArrowDisplayVertical()
    : button(engine::AddButton(*this, "Button_TinyDarkGray", "", {100, height})),
      arrow(engine::AddGraphic(*this, "ShopFilterArrow"))
{
    button->Padding = 2; // the button is low in a small window, and its label would shrink
    button->OnClick = Bind<&TextArrowDisplayVertical::Clicked>(this);
    arrow->SetMouseEnabled(false);
}

void TextArrowDisplayVertical::Init(Symbol to, Direction way)
{
    sort = to;
    button->SetButtonText(game::Text(sort, sort.Text()), "Verdana14");
    button->SetName("sort " + std::string(sort.Text()));
    SetDirection(way);
}

void TextArrowDisplayVertical::SetDirection(Direction to)
{
    direction = to;
    const bool active = direction != Direction::None;
    button->SetBackgroundGraphic(active ? "Button_SimpleGreen" : "Button_TinyDarkGray");
    arrow->SetAlpha(active ? 1 : 0.5f);
    // The sign flips the arrow, pointing it the other way for ascending.
    arrow->SetScaleY(direction == Direction::Ascending ? -arrowScale : arrowScale);
}

void TextArrowDisplayVertical::Clicked()
{
    // The new direction is set before OnClick, so that a listener reading GetDirection gets the
    // new value.
    SetDirection(direction == Direction::None   ? Direction::Ascending
            : direction == Direction::Ascending ? Direction::Descending
                                                : Direction::None);
    OnClick(*this);
}

void TextArrowDisplayVertical::Layout(float width, float scale)
{
    const float tall = height * scale;
    button->SetDimensions(std::int32_t(width), std::int32_t(tall));
    constexpr float drawnSize = 32;
    arrowScale = arrowSize / drawnSize * scale;
    arrow->SetScaleX(arrowScale);
    arrow->SetPosition({width - tall / 2, tall / 2});
    // Applies the new arrowScale to the height with the right sign. At scale 2 it is 14 / 32 * 2 =
    // 0.875, or -0.875 for ascending.
    SetDirection(direction);
}

float TextArrowDisplayVertical::Height() const
{
    return button->Background().Height();
}

bool TextArrowDisplayVertical::OnGamepadButton(engine::GamepadButton pressed, engine::GamepadButtonMode mode)
{
    return button->OnGamepadButton(pressed, mode);
}

}
