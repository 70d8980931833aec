#include "game/console/console_card_hint.h"

#include "base/text.h"
#include "engine/ui/gamepad/console_button.h"
#include "game/console/console_card.h"

namespace game
{

Ref<engine::ConsoleButton> AddCardHint(engine::Drawable& to)
{
    const auto hint = New<engine::ConsoleButton>();
    to.addChild(hint);
    return hint;
}

void ShowCardHint(engine::ConsoleButton& hint, engine::GamepadButton button, std::string_view text)
{
    hint.Init(engine::ConsoleButtonData(button, base::Concat("$ ", text), "Zhavarr16", 24));
    hint.Layout();
}

// The wider one ends at the card's border, and both begin below each other.
void PlaceCardHints(engine::ConsoleButton& upper, engine::ConsoleButton& lower)
{
    constexpr float top = 8, right = 15, lineHeight = 26;
    constexpr float leastWidth = 102; // "Attacked" takes the place of "Pick Up" and moves nothing
    const float width = std::max({leastWidth, upper.Width(), lower.Visible() ? lower.Width() : 0});
    const float left = std::floor(ConsoleCard::Wide - right - width);
    upper.SetPosition({left, top});
    lower.SetPosition({left, top + lineHeight});
}

}
