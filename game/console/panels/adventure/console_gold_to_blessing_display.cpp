/*
 * Shows a conversion as two framed icons with an arrow between them and an amount at either end.
 * The constructor lays this out once with fixed sizes; Show then replaces the texts and the
 * favor's icon, and can be called again without a new layout.
 */
#include "game/console/panels/adventure/console_gold_to_blessing_display.h"

#include "base/text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float boxSize = 80, rim = 8, iconSize = boxSize - 2 * rim, textWidth = 250, gap = 20, top = 4;
constexpr Vector2 arrowSize{64, 40};

// Two lines, with the same room on both sides so that the arrow stands in the middle.
Ref<engine::Drawable> AddAmount(engine::Drawable& to, std::string_view align)
{
    return engine::AddLabel(
        to, "", "Zhavarr26", {.width = textWidth, .align = align, .outlined = true, .color = Color::White});
}

}

ConsoleGoldToBlessingDisplay::ConsoleGoldToBlessingDisplay()
    : goldText(AddAmount(*this, "right")),
      favorIcon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      favorText(AddAmount(*this, "left"))
{
    const auto goldBox = engine::AddPanel(*this, "ConsoleBorder"), favorBox = engine::AddPanel(*this, "ConsoleBorder");
    const auto goldIcon = engine::AddIcon(*this, "DPSBar_Coin", {iconSize, iconSize});
    const auto arrow = engine::AddIcon(*this, "BlessingsDialog_Convert_Arrow", arrowSize);
    // The icon was added before the box that frames it, so it has to change its place among the
    // children to be seen on top.
    setChildIndex(favorIcon, -1);
    // The row keeps a space at each end for the texts, which are placed by hand. With 250 + 20 +
    // 80 + 20 = 370 on either side of the arrow's 64, the width is 804 and the arrow's middle is
    // at 402.
    size = engine::Row(gap,
        {engine::Space({textWidth, boxSize}), engine::Framed(goldBox, rim, goldIcon), arrow,
            engine::Framed(favorBox, rim, favorIcon), engine::Space({textWidth, boxSize})})
               .PlaceAt({});
    goldText->SetPosition({0, top});
    favorText->SetPosition({size.x - textWidth, top});
}

void ConsoleGoldToBlessingDisplay::Show(Quad gold, const ResetCurrencyDef& favor, Quad gained)
{
    const auto written = [](Quad amount) { return engine::Utils::FormatBigNumber(amount); };
    goldText->SetTextWithHighlightFormating(
        base::Concat("x", written(gold), "\n{", game::Text("goober_gold_name"_sym, "Gold"), "}"), ConsoleLook::Value,
        "Zhavarr26", "right");
    favorIcon->Clear();
    favorIcon->SetGraphicByID(favor.GraphicID);
    const std::string amount = written(gained);
    std::string text = "x" + amount;
    // The growth is relative to the amount already held: 50 gained on top of 200 is 25%. With
    // nothing held there is no percentage to show, and the division would be by zero.
    if (favor.CurrentAmount > 0)
        text += " "
            + WithColor(ConsoleLook::Growth, base::Concat("(+", written(gained / favor.CurrentAmount * 100), "%)"));
    favorText->SetTextWithHighlightFormating(
        base::Concat(text, "\n{", favor.NameFor(amount), "}"), ConsoleLook::Favor, "Zhavarr26");
}

}
