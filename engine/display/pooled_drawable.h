#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// A node that stays off screen while it isn't used.
// Nothing in the game makes one yet.
class PooledDrawable : public Drawable
{
public:
    bool InUse = false;

    void Use() { InUse = true; }
    void Release();
    void LoadGraphic(std::string_view graphicName) { LoadFromGraphicName(graphicName); }
};

}
