#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

class EventContentIconBox;

// A framed row of tiles with its title on the upper edge.
class EventContentDisplay : public engine::Drawable
{
public:
    explicit EventContentDisplay(std::string_view title);
    void HideTitle();
    bool HasTitles = false; // below its next tiles
    void Clear();
    EventContentIconBox& Add(Vector2 tileSize);
    EventContentIconBox& Add(); // a small one
    std::span<const Ref<EventContentIconBox>> Tiles() const { return tiles; }
    virtual void Layout(float width, float height); // spreads the tiles over the whole width
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

protected:
    void PlaceFrame(float width, float height);
    float MiddleY(const EventContentIconBox& tile) const;

private:
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> plate;
    Ref<engine::Drawable> title;
    std::vector<Ref<EventContentIconBox>> tiles;
    Vector2 size;
};

}
