#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

// Black, alpha 0.5, on consoles 0.85.
struct DialogBlockerInfo {
    Color BlockerColor;
};

class DialogBlocker : public Drawable
{
public:
    DialogBlockerInfo Info;
    void Draw(std::int32_t width, std::int32_t height);
    void DrawFullScreen();
};

}
