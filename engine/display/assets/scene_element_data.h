#pragma once

#include "base/forward.h"

namespace engine
{

// A graphic with its position in a scene.
struct SceneElementData {
    std::int32_t Type = 0;
    std::string Name;
    std::string GraphicName;
    float X = 0;
    float Y = 0;
    float ScaleX = 1;
    float ScaleY = 1;
    float Rotation = 0; // in degrees
};

}
