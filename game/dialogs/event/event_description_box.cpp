/*
 * Shows a centred text in a framed panel with a small title, which stands at the top on consoles
 * and at the bottom elsewhere. Init sets the title first, because its height decides how much room
 * the text gets.
 */
#include "game/dialogs/event/event_description_box.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float textShare = 0.925f; // of the width
const Color titleColour = Color::FromHex(0x9d8cb8);

}

EventDescriptionBox::EventDescriptionBox(Vector2 size) : size(size)
{
    engine::AddPanel(*this, "FancyInnerContainerBox", {0, 0, size.x, size.y});
    text = engine::AddLabel(*this, "", "Verdana14", {.width = size.x * textShare, .align = "center"});
    title = engine::AddLabel(*this, "", "Verdana9", {.width = size.x, .align = "center", .color = titleColour});
}

void EventDescriptionBox::Init(std::string_view newText, std::string_view newTitle)
{
    engine::ChangeText(*title, newTitle);
    const float width = size.x * textShare, titleHeight = std::ceil(title->TextHeight()) + 6;
    const bool isTitleAbove = engine::IsConsole();
    title->SetY(isTitleAbove ? 6 : size.y - titleHeight);
    text->SetText(
        newText, width, size.y - titleHeight - 2, {"Verdana14", "Verdana12", "Verdana10", "Verdana9"}, "center");
    // Centred in what the title leaves. With a height of 100, a title of 20 and a text of 40, y is
    // 20 + 18 = 38 below a title, or 20 + 2 = 22 above one.
    text->SetPosition(
        {(size.x - width) / 2, (size.y - titleHeight - text->TextHeight()) / 2 + (isTitleAbove ? titleHeight - 2 : 2)});
}

}
