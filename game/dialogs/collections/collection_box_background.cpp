/*
 * Draws a box's fill, border and tinted strip on top of SimpleSquare. Both border tints and the
 * highlight state are stored, so tints and highlight can be changed in any order.
 */
#include "game/dialogs/collections/collection_box_background.h"

#include "engine/ui/kit.h"
#include "game/dialogs/collections/collection_colors.h"

namespace game
{

namespace
{

constexpr float flagInset = 5;

}

CollectionBoxBackground::CollectionBoxBackground(Color main, Color highlight)
    : flag(engine::AddPanel(*this, "UI_NumberPlate"))
{
    // Keeps the strip from catching the pointer in place of the box.
    flag->SetMouseEnabled(false);
    SetPadding(1);
    setChildIndex(border, -1);
    SetFillTints(main, highlight);
    ResetBorderTints();
}

void CollectionBoxBackground::SetFillTints(Color main, Color highlight, float flagAlpha)
{
    SetFillColour(main, CollectionColors::Deep);
    flag->SetTint(highlight);
    flag->SetAlpha(flagAlpha);
}

void CollectionBoxBackground::ResetBorderTints()
{
    SetBorderTints(CollectionColors::Line, CollectionColors::TextOrange);
}

void CollectionBoxBackground::SetBorderTints(Color main, Color highlight)
{
    borderTint = main;
    borderHighlightTint = highlight;
    // Applies the current state again, so that new tints show at once, even while the box is
    // highlighted.
    SetHighlighted(highlighted);
}

void CollectionBoxBackground::SetHighlighted(bool to)
{
    highlighted = to;
    SetBorderColour(to ? borderHighlightTint : borderTint);
}

void CollectionBoxBackground::SetFlagVisible(bool to)
{
    flag->SetVisible(to);
}

void CollectionBoxBackground::SetSize(std::int32_t width, std::int32_t height)
{
    SimpleSquare::SetSize(width, height);
    // Cut to whole pixels: a width of 210 gives 46. The strip's height leaves the inset free above
    // and below.
    flagWidth = std::int32_t(FlagWidthRatio * float(width));
    flag->SetPosition({flagInset, flagInset});
    flag->SetWidth(float(flagWidth));
    flag->SetHeight(float(height) - 2 * flagInset);
}

}
