/*
 * Draws an optional title and a body on a square that grows with them. Both setters lay out again
 * at the present width, because new text changes the height.
 */
#include "game/dialogs/collections/text_box.h"

#include "engine/ui/kit.h"
#include "game/dialogs/collections/data_summary_utils.h"

namespace game
{

namespace
{

constexpr float padding = 16;

}

TextBox::TextBox() : background(New<SimpleSquare>())
{
    addChild(background);
    title = engine::AddLabel(*this, "", "Zhavarr24", {.outlined = true});
    body = engine::AddLabel(*this, "", "Verdana18");
    title->SetVisible(false);
}

void TextBox::SetTitle(std::string_view to)
{
    engine::ChangeText(*title, to);
    title->SetVisible(!to.empty());
    Layout(background->Width());
}

void TextBox::SetBody(std::string_view to)
{
    engine::ChangeText(*body, to);
    Layout(background->Width());
}

void TextBox::Layout(float width)
{
    // Before the first Layout the width may be below the padding, so the room is held at 1 or
    // more.
    const float room = std::max(width - 2 * padding, 1.f);
    DataSummaryUtils::ScaleFont(*title, "Zhavarr24");
    DataSummaryUtils::ScaleFont(*body, "Verdana18");
    title->SetTextAreaWidth(room);
    body->SetTextAreaWidth(room);
    const Vector2 texts = engine::Column(padding, {title, body}).PlaceAt({padding, padding});
    // Texts 60 high give a box of 92: the padding is not scaled, though the fonts are.
    background->SetSize(std::int32_t(width), std::int32_t(texts.y + 2 * padding));
}

}
