/*
 * Draws a framed box with an icon on the left and a title above an amount beside it, and formats
 * amounts for such displays. Font has to be set before Init, which applies it, and Layout comes
 * last, because it measures the texts.
 */
#include "game/dialogs/legendary/legendary_number_display.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/user/features/user_legendary_handler.h"

namespace game
{

namespace
{

constexpr float padding = 6;

}

LegendaryNumberDisplay::LegendaryNumberDisplay()
    : background(engine::AddPanel(*this, "ContainerBox1")),
      icon(engine::AddIcon(*this, "", {})),
      title(engine::AddLabel(*this, "", Font)),
      amount(engine::AddLabel(*this, "", Font, {.color = Color::FromHex(0xFFDF7E)}))
{
}

void LegendaryNumberDisplay::Init(std::int32_t iconGraphicID, std::string_view titleText, std::string_view amountText)
{
    icon->Clear();
    icon->SetGraphicByID(iconGraphicID);
    title->SetText(std::string(titleText), Font);
    amount->SetText(std::string(amountText), Font);
}

void LegendaryNumberDisplay::Layout(std::int32_t width, std::int32_t height)
{
    background->SetWidth(float(width));
    background->SetHeight(float(height));
    // The icon is a square that fills the height between the paddings. In a box of 260 by 56 it is
    // 44 wide, the texts start at 56 and the title has 198 left.
    const float side = float(height) - 2 * padding;
    icon->SetSize(side, side, 4);
    icon->SetPosition({padding, padding});
    const float textX = 2 * padding + side;
    title->SetTextAreaWidth(float(width) - textX - padding);
    // The title is fitted to one line before the column is measured, so its final height counts
    // when the texts are centred.
    title->FitTextOnLines(1, engine::Utils::GetFontList(Font));
    const engine::Arrangement texts = engine::Column(0, {title, amount});
    texts.PlaceAt({textX, std::floor((float(height) - texts.Size().y) / 2)});
}

float LegendaryNumberDisplay::TitleTextWidth() const
{
    return title->TextWidth();
}

std::string LegendaryAmount(Quad amount)
{
    return base::Concat(
        "x", engine::Utils::FormatBigNumber(amount, false, 4, 4, UserLegendaryHandler::PointsMaxDecimals));
}

}
