#pragma once

#include "base/object.h"

namespace engine
{

// The box that a portrait is cut to.
struct LayoutParams {
    std::int32_t Width = 0;
    std::int32_t Height = 0;
    float Scale = 0;

    bool operator==(const LayoutParams&) const = default;
    bool IsSet() const { return Width > 0 && Height > 0 && Scale > 0; }
};

}
