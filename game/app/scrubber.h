#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class Scrubber : public engine::Drawable
{
public:
    Scrubber(std::string_view barGraphic, std::string_view dotGraphic);
    void Init(float percent); // silent
    void SetPercent(float, bool fire);
    void Layout(std::int32_t width, std::int32_t height);
    Event<void(float)> OnScrubberSet;
};

}
