#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A bar with a dot that is dragged: the time of a film, a volume.
class Scrubber : public engine::Drawable
{
public:
    Scrubber(std::string_view barGraphic, std::string_view dotGraphic);
    void Init(float percent); // silent
    void SetPercent(float, bool fire);
    void Layout(std::int32_t width, std::int32_t height);
    Event<void(float)> OnScrubberSet;

private:
    void BarPressed();
    void DotPressed();
    void Dragged(Vector2 pointer);
    void Released();

    const Ref<engine::Drawable> bar, barClickRegion, fillBar, dot, dotClickRegion;
    float percent = 0;
    float scrollableWidth = 0;
};

}
