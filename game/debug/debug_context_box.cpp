/*
 * Stacks a button for each action and passes closing on to the draggable box. Layout has to follow
 * AddAction, as only it gives the buttons their size and place.
 */
#include "game/debug/debug_context_box.h"

#include "engine/ui/kit.h"
#include "game/hud/notices/draggable_ui_box.h"

namespace game
{

void DebugContextBox::AddAction(std::string_view label, Callback<void()> chosen)
{
    buttons.push_back(engine::AddButton(*this, "Button_SimpleGreen", label));
    buttons.back()->OnClick = std::move(chosen);
}

void DebugContextBox::Close()
{
    draggableUIBox->CloseUIBox();
}

void DebugContextBox::Layout(std::int32_t width, std::int32_t)
{
    float y = 0;
    for (const Ref<engine::DrawableButton>& button : buttons) {
        button->MatchTextSize = false;
        button->Layout(float(width - 10), 25);
        button->SetPosition({5, y});
        // Equal to the button height, so rows touch.
        y += 25;
    }
}

}
