/*
 * Adds a title above a picker and turns the picker's index into a key. Layout reads the title's
 * text, so a title set or removed later moves the picker at the next Layout.
 */
#include "engine/ui/lists/titled_filter_item.h"

#include "engine/core/text_defines.h"
#include "engine/ui/kit.h"

namespace engine
{

static constexpr float titleGap = 5;

TitledFilterItem::TitledFilterItem() : title(AddLabel(*this, "", "Verdana12")) { }

void TitledFilterItem::Init(std::vector<Symbol> values, Symbol key)
{
    TextArrowDisplayHorizontal::Init(std::move(values));
    Key = key;
    // A key without a text of its own is shown as it is.
    ChangeText(*title, key.IsEmpty() ? "" : TextDefines::Instance().GetTextDefineByKey(key, key.Text()));
}

void TitledFilterItem::Clear()
{
    TextArrowDisplayHorizontal::Clear();
    Key = {};
    RemoveTitle();
}

Symbol TitledFilterItem::Value() const
{
    // An index outside the keys, as when there are none, gives an empty symbol.
    return Index >= 0 && std::size_t(Index) < FilterKeys.size() ? FilterKeys[std::size_t(Index)] : Symbol();
}

void TitledFilterItem::RemoveTitle()
{
    ChangeText(*title, "");
}

void TitledFilterItem::Layout(float newWidth, float newScale)
{
    TextArrowDisplayHorizontal::Layout(newWidth, newScale);
    const bool titled = !title->Text().empty();
    title->SetX((newWidth - title->TextWidth()) / 2);
    // A title 15.6 high puts the picker at 16 + 5 = 21.
    picker->SetY(titled ? std::round(title->TextHeight()) + titleGap : 0);
}

}
