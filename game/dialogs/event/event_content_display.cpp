/*
 * Arranges icon tiles in a framed row with a title plate across the frame's upper edge. Add
 * appends a tile without placing it; Layout then sizes frame and plate through PlaceFrame and
 * spreads the tiles. So Layout has to run after the tiles are added, and again when they change.
 */
#include "game/dialogs/event/event_content_display.h"

#include "engine/ui/kit.h"
#include "game/dialogs/event/event_content_icon_box.h"

namespace game
{

namespace
{

constexpr float plateHeight = 21, leastPlateWidth = 100, besideTitle = 14;
constexpr float edge = 5;

}

EventContentDisplay::EventContentDisplay(std::string_view titleText)
    : frame(engine::AddPanel(*this, "UI_Event_FancyContainer")),
      plate(engine::AddPanel(*this, "UI_Event_FancyContainer_Title")),
      title(engine::AddLabel(*this, titleText, "Verdana13"))
{
    IsGamepadTraversible = true;
}

void EventContentDisplay::HideTitle()
{
    plate->SetVisible(false);
    title->SetVisible(false);
}

void EventContentDisplay::Clear()
{
    for (const Ref<EventContentIconBox>& tile : tiles)
        tile->RemoveFromParent();
    tiles.clear();
}

EventContentIconBox& EventContentDisplay::Add(Vector2 tileSize)
{
    const Ref<EventContentIconBox> tile = tiles.emplace_back(New<EventContentIconBox>(tileSize));
    // Read at the moment of adding, so HasTitles must be set before Add; tiles already in the row
    // stay as they are.
    if (HasTitles)
        tile->AddTitle();
    addChild(tile);
    return *tile;
}

EventContentIconBox& EventContentDisplay::Add()
{
    return Add(EventContentIconBox::SmallSize);
}

void EventContentDisplay::PlaceFrame(float width, float height)
{
    size = {width, height};
    // Half the plate's height, rounded down to 10. The frame starts there and is shorter by as
    // much, so it still ends at the full height.
    const float top = std::floor(plateHeight / 2);
    frame->SetPosition({0, top});
    frame->SetWidth(width);
    frame->SetHeight(height - top);
    const float plateWidth = std::max(leastPlateWidth, std::ceil(title->TextWidth()) + 2 * besideTitle);
    plate->SetWidth(plateWidth);
    plate->SetHeight(plateHeight);
    plate->SetPosition({(width - plateWidth) / 2, 0});
    title->SetPosition({(width - title->TextWidth()) / 2, (plateHeight - title->TextHeight()) / 2});
}

float EventContentDisplay::MiddleY(const EventContentIconBox& tile) const
{
    return frame->Y() + std::floor((frame->Height() - tile.Height()) / 2) + 2; // the plate hangs into the frame
}

void EventContentDisplay::Layout(float width, float height)
{
    PlaceFrame(width, height);
    float room = width - 2 * edge;
    for (const Ref<EventContentIconBox>& tile : tiles)
        room -= tile->Width();
    // One gap more than tiles, which also keeps the divisor above zero in an empty row. Four tiles
    // of 72 in a width of 400 leave 390 - 288 = 102, so gaps of 20.4. Tiles too wide for the row
    // make the gap negative and overlap.
    const float gap = room / float(tiles.size() + 1);
    float x = edge + gap;
    for (const Ref<EventContentIconBox>& tile : tiles) {
        tile->SetPosition({x, MiddleY(*tile)});
        x += tile->Width() + gap;
    }
}

}
