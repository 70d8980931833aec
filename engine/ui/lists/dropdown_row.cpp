/*
 * Draws one line of the list: a background that takes the pointer, a label and a tick. Init just
 * stores index and text, Layout writes and places them, and SetLook shows whether the row is
 * chosen or marked, so a row can be used again for another index.
 */
#include "engine/ui/lists/dropdown_row.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"

namespace engine
{

namespace
{

constexpr float textEdge = 8, tickSize = 14;
const Color cream = Color::FromHex(0xfff3d2), honey = Color::FromHex(0xffd765), lilac = Color::FromHex(0x54407a);

}

DropdownRow::DropdownRow()
    : background(AddPanel(*this, "circle_16")),
      label(AddLabel(*this, "", "Verdana12")),
      tick(AddIcon(*this, "CheckIcon", {tickSize, tickSize}))
{
    background->SetTint(lilac);
    background->Events().MouseClick.Add(Bind<&DropdownRow::Clicked>(this));
    background->Events().MouseEnter.Add(Bind<&DropdownRow::Entered>(this));
    tick->SetMouseEnabled(false);
}

void DropdownRow::Init(std::int32_t newIndex, std::string_view shown)
{
    index = newIndex;
    text = shown;
}

void DropdownRow::Layout(float width, float height)
{
    background->SetWidth(width);
    background->SetHeight(height);
    // The tick's room is kept free even while it is hidden. In a row of 100 the label has 8 to 78
    // and the tick 78 to 92.
    label->SetTextAreaWidth(width - 2 * textEdge - tickSize);
    ChangeLine(*label, text);
    label->SetPosition({textEdge, (height - label->TextHeight()) / 2});
    tick->SetPosition({width - textEdge - tickSize, (height - tickSize) / 2});
}

void DropdownRow::SetLook(bool isChosen, bool isMarked)
{
    // Faded out, not hidden, as the background also hears clicks and the pointer of unmarked rows.
    background->SetAlpha(isMarked ? 1 : 0);
    label->SetTint(isChosen ? honey : cream);
    tick->SetVisible(isChosen);
}

}
