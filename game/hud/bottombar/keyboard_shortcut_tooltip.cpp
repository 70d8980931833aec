/*
 * Builds a panel with a heading over text columns set side by side, and sizes it to what it holds.
 * Init replaces the earlier columns with new labels and ends in Layout, which measures them and
 * places them from left to right. Layout reads only stored state, so it can run again with another
 * spacing without a new Init.
 */
#include "game/hud/bottombar/keyboard_shortcut_tooltip.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"

namespace game
{

namespace
{

constexpr std::string_view font = "Verdana14";

}

KeyboardShortcutTooltip::KeyboardShortcutTooltip()
    : background(engine::AddPanel(*this, "ContainerBox2")),
      title(engine::AddLabel(*this, "", "Zhavarr16")),
      contents(New<engine::Drawable>())
{
    addChild(contents);
}

void KeyboardShortcutTooltip::Init(std::string_view heading, std::string_view left, std::string_view right,
    std::string_view leftAlign, std::string_view rightAlign)
{
    Init(heading, std::array{Column{.Text = left, .Align = leftAlign}, Column{.Text = right, .Align = rightAlign}});
}

void KeyboardShortcutTooltip::Init(std::string_view heading, std::span<const Column> shown)
{
    // Labels and separators are children here and also listed in columns, so both are emptied
    // together.
    contents->RemoveAllChildren();
    columns.clear();
    const bool narrowLines = GameSettings::Instance().Language() == GameLanguage::Chinese
        && engine::EngineSettings::Instance().ScreenHeight <= 999;
    for (const Column& column : shown) {
        const Ref<engine::Drawable> text = engine::AddLabel(*contents, "", font);
        // Left for now; Layout applies the column's own alignment once it has set the width.
        text->SetText(column.Text, font, "left", narrowLines ? 0.85f : 1);
        columns.push_back({text, std::string(column.Align),
            column.HasSepAfter ? engine::AddBox(*contents, {}, Color::Clear) : nullptr, column.MinSize});
    }
    title->SetText(heading, "Zhavarr16", "center");
    Layout(8);
}

void KeyboardShortcutTooltip::Layout(std::int32_t columnSpacing)
{
    title->SetY(10);
    const float top = title->Y() + title->TextHeight() + 10, spacing = float(columnSpacing);
    float x = 10, tallest = 0;
    // A pass of its own, since a separator is as high as the tallest column, even one further
    // right.
    for (const ShownColumn& column : columns)
        tallest = std::max(tallest, column.text->TextHeight());
    for (const ShownColumn& column : columns) {
        const float width = std::max(float(column.minSize), std::ceil(column.text->TextWidth()));
        column.text->SetPosition({x, top});
        column.text->SetTextAreaWidth(width);
        column.text->SetText(std::string(column.text->Text()), font, column.align, column.text->LineSpacing());
        x += width + spacing;
        if (!column.separator)
            continue;
        column.separator->Sprite().SetAsBox(
            1, std::int32_t(tallest), Color(0.5f, 0.5f, 0.5f, 1), Color(0.8f, 0.8f, 0.8f, 1));
        column.separator->SetPosition({x + 10, top});
        // With spacing 8, a column that ends at 110 leaves x at 118; its separator goes to 128 and
        // the next column starts at 147.
        x += 10 + spacing + 11;
    }
    // Swaps the last spacing for the right margin: one column 100 wide gives x = 118 and a width
    // of 120.
    background->SetWidth(x - spacing + 10);
    background->SetHeight(top + tallest + 10);
    title->SetTextAreaWidth(background->Width());
}

}
