#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// A node that waits off screen while nobody uses it.
class PooledDrawable : public Drawable
{
public:
    bool InUse = false;

    void Use() { InUse = true; }
    void Release();
    void LoadGraphic(std::string_view graphicName) { LoadFromGraphicName(graphicName); }
};

}
