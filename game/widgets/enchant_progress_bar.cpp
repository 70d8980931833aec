/*
 * Draws a level as a filled bar with a label over it. Init works out the filled share and the
 * label's text, but only Layout gives the boxes their sizes, so a new level shows in the bar after
 * the next Layout.
 */
#include "game/widgets/enchant_progress_bar.h"

#include "base/text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/tmp_text.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

EnchantProgressBar::EnchantProgressBar()
    : border(AddBox(*this, {}, Color::Black)),
      background(AddBox(*this, {1, 1, 0, 0}, Color::Clear)),
      bar(AddBox(*this, {1, 1, 0, 0}, Color::Clear)),
      text(AddLabel(*this, "", "Verdana10", {.at = {0, -2}, .align = "center"}))
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    text->tmpText().SetAutoSizing(8, 18);
}

void EnchantProgressBar::Init(double currentLevel, double maxLevel)
{
    // A maximum of 0 gives an empty bar without a division. 30 of 120 gives 0.25, and 130 of 120 a
    // full bar, though the label still says 130/120.
    progress = maxLevel > 0 ? std::clamp(currentLevel / maxLevel, 0.0, 1.0) : 0;
    ChangeText(*text,
        base::Concat(game::Text("level_short_form"_sym, "Lvl"), " ", std::int64_t(std::nearbyint(currentLevel)), "/",
            std::int64_t(std::nearbyint(maxLevel))));
}

void EnchantProgressBar::Layout(std::int32_t width, std::int32_t height)
{
    border->Sprite().SetAsBox(width, height, Color::Black);
    // One pixel of the border stays visible on each side. A width of 102 leaves 100 for the
    // background, and a progress of 0.25 makes the bar 25 wide.
    background->Sprite().SetAsBox(width - 2, height - 2, Color{0.25f, 0.25f, 0.25f, 1});
    bar->Sprite().SetAsBox(std::int32_t(progress * (width - 2)), height - 2, UIConstants::RarityColors::Epic);
    text->SetTextAreaWidth(float(width));
    text->SetTextAreaHeight(float(height));
}

}
