/*
 * Stacks a value over its name, upward from y = 0, and picks smaller letters for a value that
 * wraps to many lines. Both SetText and SetWidth start again from the largest font and end in
 * FitValue, which places the parts.
 */
#include "game/dialogs/hero/hero_info_name_text_group.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float firstWidth = 120, gap = 2;

}

HeroInfoNameTextGroup::HeroInfoNameTextGroup()
    : toolTipArea(engine::AddBox(*this, {}, Color::Clear)),
      name(engine::AddLabel(*this, "", "Zhavarr14", {.width = firstWidth, .align = "center", .color = Caption})),
      value(engine::AddLabel(*this, "", "Zhavarr16", {.width = firstWidth, .align = "center", .color = Ink})),
      tip(*toolTipArea)
{
}

void HeroInfoNameTextGroup::SetText(std::string_view newValue, std::string_view newName)
{
    value->SetText(newValue, "Zhavarr16", "center", 0.8f);
    name->SetText(newName, "Zhavarr14", "center");
    FitValue();
}

void HeroInfoNameTextGroup::SetWidth(float width)
{
    value->SetTextAreaWidth(width);
    name->SetTextAreaWidth(width);
    // Back to the large font first, so a wider area can undo an earlier shrink.
    value->SetText(std::string(value->Text()), "Zhavarr16", "center", 0.8f);
    FitValue();
}

void HeroInfoNameTextGroup::FitValue()
{
    const std::string text = value->Text();
    if (value->NumTextLines() > 2)
        value->SetText(text, "Zhavarr13", "center", 0.8f);
    // Counts the lines anew, after the step to size 13.
    if (value->NumTextLines() > 3)
        value->SetText(text, "Zhavarr12", "center", 0.8f);
    Layout();
}

void HeroInfoNameTextGroup::Layout()
{
    // With a name 14 high and a value 20 high, the name goes to -14, the value to -36, and the
    // area covers those 36.
    name->SetY(-name->TextHeight());
    value->SetY(name->Y() - gap - value->TextHeight());
    toolTipArea->Sprite().SetAsBox(std::int32_t(value->TextAreaWidth()),
        std::int32_t(value->TextHeight() + gap + name->TextHeight()), Color::Clear);
    toolTipArea->SetY(value->Y());
}

}
