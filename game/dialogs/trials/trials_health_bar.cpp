/*
 * Draws a health bar with its numbers, and darkens the end of the fill that promised damage will
 * take. Init turns the amounts into shares of the full health and Layout sets the size; both
 * finish in ShowParts, so either may be called again alone.
 */
#include "game/dialogs/trials/trials_health_bar.h"

#include "base/text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float edge = 2, corners = 24; // the least width of the fill

std::string Digits(Quad health)
{
    return engine::Utils::FormatBigNumber(health, true, 12);
}

}

TrialsHealthBar::TrialsHealthBar()
    : track(engine::AddPanel(*this, "Trials_HealthBar")),
      fill(engine::AddPanel(*this, "Trials_HealthBar_Fill")),
      shade(engine::AddBox(*this, {}, Color::Black)),
      text(engine::AddLabel(*this, "", "Zhavarr14", {.outlined = true}))
{
}

void TrialsHealthBar::Init(Quad left, Quad promised, Quad full)
{
    // The health left is raised to 0 first, because it is the upper bound of the next clamp and
    // must not lie below the lower one.
    left = Quad::Max(left, 0);
    promised = std::clamp(promised, Quad(0), left);
    // Without any full health the bar is empty, which also avoids dividing by zero.
    part = full > 0 ? std::min(double(left / full), 1.0) : 0;
    promisedPart = full > 0 ? std::min(double(promised / full), part) : 0;
    engine::ChangeText(*text,
        base::Concat(
            game::Text("trials_campaign_zhavarr_health"_sym, "Zhavarr Health"), ": ", Digits(left), "/", Digits(full)));
    ShowParts();
}

void TrialsHealthBar::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    track->SetWidth(size.x);
    track->SetHeight(size.y);
    fill->SetPosition({edge, edge});
    fill->SetHeight(size.y - 2 * edge);
    text->SetPosition({20, std::floor((size.y - text->TextHeight()) / 2)});
    ShowParts();
}

void TrialsHealthBar::ShowParts()
{
    const float full = size.x - 2 * edge, filled = std::floor(full * float(part));
    fill->SetVisible(part > 0);
    fill->SetWidth(std::max(corners, filled));
    // The dark part ends before the round corner.
    const float dark = std::min(std::floor(full * float(promisedPart)), filled - corners);
    shade->SetVisible(dark > 0);
    if (dark <= 0)
        return;
    shade->Sprite().SetAsBox(std::int32_t(dark), std::int32_t(size.y - 2 * edge), Color{0.11f, 0.08f, 0.18f, 0.5f});
    // With 300 of room, half the health left and a fifth promised, the fill is 150 wide and the
    // shade 60. The shade starts at 2 + 150 - 12 - 60 = 80 and ends 12 before the fill does.
    shade->SetPosition({edge + filled - corners / 2 - dark, edge});
}

}
