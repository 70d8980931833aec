#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"

namespace engine
{

// Flashes a picture where the pointer is pressed, for recordings and debugging. Active while its owner keeps it.
// Nothing in the game makes one yet.
class MouseClickIndicator : public base::Object
{
public:
    MouseClickIndicator();
    void Init(Drawable* clickLayer, std::string_view drawableName, float offsetX = 0, float offsetY = 0);

private:
    void MouseClicked(base::Vector2 position);
    void HideClickIndicator();

    base::Weak<Drawable> clickLayer;
    std::string drawableName;
    base::Vector2 offset;
    base::Ref<Drawable> clickIndicator;
    SimpleTimer shown;
};

}
