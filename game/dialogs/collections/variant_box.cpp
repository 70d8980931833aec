/*
 * Shows one picture in a frame, with a tooltip and an optional checkmark. Each public way to fill
 * the box ends in the private Show, which replaces the picture and text and clears the checkmark.
 * MarkComplete therefore has to come after filling, and so does Layout, which uses the picture
 * size stored there.
 */
#include "game/dialogs/collections/variant_box.h"

#include "engine/ui/kit.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/collections/checkmark.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/simple_square.h"

namespace game
{

namespace
{

constexpr std::int32_t hiddenGraphic = 22879, nothingGraphic = 22881;
constexpr std::int32_t checkSize = 24;

}

// The tip hangs on the frame, so the frame must stay declared before it.
VariantBox::VariantBox() : frame(New<SimpleSquare>()), tip(*frame, ToolTipPosition::Left)
{
    tip.HasArrow = true;
    addChild(frame);
    frame->SetFillColour(CollectionColors::BoxFillTeal, CollectionColors::Deep);
    picture = engine::AddIcon(*this, "", {});
    // The picture and the checkmark ignore the mouse so that hovering over them still reaches the
    // frame and its tip.
    picture->SetMouseEnabled(false);
    checkmark = New<Checkmark>(checkSize);
    checkmark->SetMouseEnabled(false);
    addChild(checkmark);
}

void VariantBox::Show(std::int32_t graphicID, std::string_view description, float part)
{
    picture->Clear();
    picture->SetGraphicByID(graphicID);
    pictureSize = part;
    tip.SetText(description);
    checkmark->SetVisible(false);
}

void VariantBox::Init(const AdventureDef& adventure)
{
    Show(adventure.GraphicID, adventure.Name, 1);
}

void VariantBox::Init(std::int32_t graphicID)
{
    Show(graphicID, "", 1);
}

void VariantBox::ShowNothing()
{
    Show(nothingGraphic, "", 0.6f);
}

void VariantBox::ShowHidden(std::string_view why)
{
    Show(hiddenGraphic, why, 0.6f);
}

void VariantBox::MarkComplete()
{
    checkmark->SetVisible(true);
}

void VariantBox::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    frame->SetSize(width, height);
    // Only the height counts. With height 60 and a frame padding of 4, 50 remain: a full picture
    // is 50 wide, one at 0.6 is 30.
    const float side = std::floor((size.y - 2 * float(frame->Padding()) - 2) * pictureSize);
    picture->SetSize(side, side, 10);
    picture->SetPosition((size - Vector2{side, side}) / 2);
    const float check = std::floor(std::min(float(checkSize), size.y / 3));
    checkmark->SetSize(std::int32_t(check));
    // At height 60 the mark is 20 wide and sticks out of the top right corner by 4 each way.
    checkmark->SetPosition({size.x - 0.8f * check, -0.2f * check});
}

}
