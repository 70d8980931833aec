#pragma once

#include "engine/display/node/display_tree.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class DraggableUIBoxContent : public engine::Drawable
{
public:
    virtual Color GetBackgroundColor() const = 0;
    virtual void Init() = 0;
    virtual void Layout(std::int32_t width, std::int32_t height) = 0;
    virtual void Closed() = 0;
    void SetDraggableUIBox(DraggableUIBox*);

protected:
    DraggableUIBox* draggableUIBox = nullptr;
};

}
