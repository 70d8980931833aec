/*
 * Shows a graphic with an outlined number as its child. SetNumber writes and centres the text,
 * which undoes PutNumberAbove.
 */
#include "game/battle/heroes/number_overlay.h"

#include "engine/display/text/tmp_text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"

namespace game
{

NumberOverlay::NumberOverlay(std::int32_t graphicID, std::string_view font)
    : Drawable(graphicID),
      text(engine::AddLabel(*this, "", font, {.outlined = true}))
{
}

void NumberOverlay::SetNumber(double number, std::int32_t digits)
{
    // Two digits give the pattern "0.00"; zero or fewer give "0".
    const std::string pattern = digits > 0 ? "0." + std::string(static_cast<std::size_t>(digits), '0') : "0";
    engine::ChangeText(*text, engine::Utils::FormatNumber(number, pattern));
    text->SetPosition({-text->TextWidth() / 2, -text->TextHeight() / 2});
}

void NumberOverlay::PutNumberAbove()
{
    constexpr float distance = 5;
    // Needs the height of the present text, so the number has to be set first.
    text->SetY(-distance - text->TextHeight());
}

void NumberOverlay::SetColors(Color inside, Color outline)
{
    text->SetTint(inside);
    text->tmpText().SetOutline(outline, 0.35f);
}

}
