/*
 * Shows upgrades as icon tiles with a name and a description written beside each. AddUpgrade adds
 * a tile and its words together, and Layout pairs them by index, so the two lists must grow and be
 * emptied in step. Layout gives each upgrade half of the width, which makes room for two.
 */
#include "game/dialogs/event/event_upgrade_display.h"

#include "engine/ui/kit.h"
#include "game/dialogs/event/event_content_icon_box.h"

namespace game
{

namespace
{

constexpr float edge = 10, beside = 8;
const Color nameColour = Color::FromHex(0xff9c7c), descriptionColour = Color::FromHex(0xddd2ec);

}

EventUpgradeDisplay::EventUpgradeDisplay(std::string_view title) : EventContentDisplay(title)
{
    IsGamepadTraversible = false; // all is written beside the tiles
}

void EventUpgradeDisplay::Clear()
{
    EventContentDisplay::Clear();
    // The labels are children of this display and not of the tiles, so they are taken off here;
    // clearing the list alone would leave them on display.
    for (const Words& written : words) {
        written.name->RemoveFromParent();
        written.description->RemoveFromParent();
    }
    words.clear();
}

void EventUpgradeDisplay::AddUpgrade(std::int32_t graphicID, std::string_view name, std::string_view description)
{
    // A tile added without words would shift the pairing for every upgrade after it.
    Add().Init(graphicID);
    words.push_back({engine::AddLabel(*this, name, "Zhavarr14", {.color = nameColour}),
        engine::AddLabel(*this, description, "Verdana12", {.color = descriptionColour})});
}

void EventUpgradeDisplay::Layout(float width, float height)
{
    PlaceFrame(width, height);
    // A width of 410 gives halves of 200 and tiles at 10 and 210. Beside a tile 50 wide the words
    // start at 68 and have 200 - 50 - 16 = 134, so they end at 202, 8 before the next tile.
    const float half = std::floor((width - edge) / 2);
    float x = edge;
    for (std::size_t i = 0; i < words.size(); ++i) {
        EventContentIconBox& tile = *Tiles()[i];
        tile.SetPosition({x, MiddleY(tile)});
        const float textX = x + tile.Width() + beside, room = half - tile.Width() - 2 * beside;
        const auto& [name, description] = words[i];
        name->SetPosition({textX, tile.Y()});
        // The name is fitted first, since its final height decides where the description starts
        // and how much height is left for it.
        name->ScaleTextToFit(room, {}, {"Zhavarr14", "Zhavarr12", "Zhavarr10"});
        description->SetPosition({textX, tile.Y() + std::ceil(name->TextHeight())});
        description->ScaleTextToFit(
            room, tile.Height() - name->TextHeight(), {"Verdana12", "Verdana11", "Verdana10", "Verdana9"});
        x += half;
    }
}

}
