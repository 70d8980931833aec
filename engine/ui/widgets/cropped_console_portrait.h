#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class CroppedConsolePortrait : public Drawable
{
public:
    void SetGraphicByID(std::int32_t);
    void Layout(std::int32_t width, std::int32_t height, float scale);
};

}
