#include "game/console/console_card_hint.h"

#include "base/text.h"
#include "engine/ui/gamepad/console_button.h"

namespace game
{

Ref<engine::ConsoleButton> AddCardHint(engine::Drawable& to, std::int32_t row)
{
    const auto hint = New<engine::ConsoleButton>();
    to.addChild(hint);
    hint->SetPosition({565, 8 + 26 * float(row)});
    return hint;
}

void ShowCardHint(engine::ConsoleButton& hint, engine::GamepadButton button, std::string_view text)
{
    hint.Init(engine::ConsoleButtonData(button, base::Concat("$ ", text), "Zhavarr16", 24));
    hint.Layout();
}

}
