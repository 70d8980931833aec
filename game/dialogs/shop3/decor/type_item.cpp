/*
 * Shows an icon with a count that slides open under the pointer. Init sets the content, Layout
 * works out the closed and the open width, and HoverPercent blends between the two, so it needs a
 * Layout before it.
 */
#include "game/dialogs/shop3/decor/type_item.h"

#include "base/text.h"
#include "engine/display/scaling_text.h"
#include "engine/ui/kit.h"

namespace game
{

TypeItem::TypeItem()
    : disc(engine::AddPanel(*this, "ShopTypeDisc")),
      icon(engine::AddIcon(*this, "", {32, 32})),
      number(New<engine::ScalingText>())
{
    addChild(number);
}

void TypeItem::Init(std::string_view graphic, std::int32_t count)
{
    icon->SetGraphicByName(graphic);
    number->SetShadow();
    number->SetText(count > 1 ? base::Concat("x", count) : "", "Zhavarr18");
}

void TypeItem::Layout(float toSize, float scale)
{
    // Without a number both widths stay equal and the disc doesn't grow.
    size = openWidth = toSize;
    icon->SetSize(size, size, 4);
    disc->SetHeight(size);
    number->LayoutLine(0, scale, 1);
    number->SetPosition({size + 4 * scale, (size - number->TextHeight()) / 2});
    // At least twice the closed width. With size 32, scale 1 and a number 30 wide, it is 36 + 30 +
    // 8 = 74.
    if (!number->Text().empty())
        openWidth = std::max(2 * size, number->X() + number->TextWidth() + 8 * scale);
    HoverPercent(0);
}

void TypeItem::HoverPercent(float part)
{
    disc->SetWidth(std::lerp(size, openWidth, std::clamp(part, 0.f, 1.f)));
    number->SetAlpha(part);
}

void TypeItem::Clear()
{
    icon->Clear();
    number->Clear();
}

}
