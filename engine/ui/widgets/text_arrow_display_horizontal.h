#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"
#include "engine/ui/gamepad/i_gamepad_element.h"

namespace engine
{

class TextArrowDisplayHorizontal : public Drawable, public IGamepadElement
{
public:
    std::vector<Symbol> FilterKeys;
    std::int32_t Index = 0;
    void SetIndex(std::int32_t);
    Callback<void(std::string_view)> OnChanged;
    virtual void Layout(float width, float scale);
};

}
