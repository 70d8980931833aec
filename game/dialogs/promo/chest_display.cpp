/*
 * Shows a title and a description with one chest in the room left below them. The texts have to be
 * set before Layout, which measures them to place the chest. Setting and placing the texts are
 * separate steps, so that a derived display can reuse them with other graphics.
 */
#include "game/dialogs/promo/chest_display.h"

#include "engine/core/util/utils_font.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/items/chest_type_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float chestSide = 72, margin = 10;

}

ChestDisplay::ChestDisplay()
    : background(engine::AddPanel(*this, engine::IsConsole() ? "ConsoleBorderThin" : "FancyInnerContainerBox")),
      title(engine::AddLabel(
          *this, game::Text("mini_event_promo_dialog_unique_chest_title"_sym), "Zhavarr20", {.outlined = true})),
      explanation(engine::AddLabel(*this, "", "Verdana14", {.align = "center"})),
      chestGraphic(engine::AddIcon(*this, "", {chestSide, chestSide}))
{
}

void ChestDisplay::SetTexts(std::string_view description, std::string_view newTitle)
{
    explanation->SetText(description, "Verdana14", "center", 0.75f);
    if (!newTitle.empty())
        title->SetText(newTitle, "Verdana12");
}

void ChestDisplay::Init(std::string_view description, const ChestTypeDef& chest, std::string_view newTitle)
{
    SetTexts(description, newTitle);
    chestGraphic->SetGraphicByID(chest.GraphicID);
}

void ChestDisplay::LayoutTexts(float width, float height, float roomForChests)
{
    background->SetWidth(width);
    background->SetHeight(height);
    title->SetTextAreaWidth(width - 2 * margin);
    // The title's height is used below, so its font is settled first.
    title->FitTextOnLines(1, engine::Utils::GetFontList(title->Font()));
    title->SetPosition({std::floor((width - title->TextWidth()) / 2), 5});
    const float titleHeight = std::ceil(title->TextHeight());
    explanation->SetTextAreaWidth(width - 2 * margin);
    // The description gets what the title and the chests leave: 300 high, with a title of 24 and
    // 77 for the chest, makes 199.
    explanation->SetText(std::string(explanation->Text()), width - 2 * margin, height - titleHeight - roomForChests,
        engine::Utils::GetFontList("Verdana14"), "center", 0.75f);
    explanation->SetPosition({margin, title->Y() + titleHeight});
}

void ChestDisplay::Layout(float width, float height)
{
    LayoutTexts(width, height, chestSide + 5);
    const float bottom = explanation->Y() + explanation->TextHeight();
    // Centred below the text: with a height of 300 and text down to 200, the chest starts at 214.
    chestGraphic->SetPosition({(width - chestSide) / 2, bottom + (height - bottom - chestSide) / 2});
}

}
