#pragma once

#include "engine/display/node/drawable.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The content of a draggable box.
class DraggableUIBoxContent : public engine::Drawable
{
public:
    virtual Color GetBackgroundColor() const = 0;
    virtual void Init() = 0; // before each showing
    virtual void Layout(std::int32_t width, std::int32_t height) = 0;
    virtual void Closed() = 0; // by the box's button
    void SetDraggableUIBox(DraggableUIBox* to) { draggableUIBox = to; }

protected:
    DraggableUIBox* draggableUIBox = nullptr;
};

}
