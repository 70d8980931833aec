#pragma once

#include "base/object.h"
#include "engine/display/forward.h"

namespace engine
{

enum class MaskLevel : std::uint8_t { OuterMask, InnerMask };

// What limits a node's drawing.
struct MaskedInfo {
    bool Masked = false;
    std::int32_t Layer = 0;
    base::Weak<Drawable> MaskClip; // the mask's node, where it follows one
    MaskLevel Level = MaskLevel::OuterMask;
    MaskType Type = MaskType::Mask;

    friend bool operator==(const MaskedInfo&, const MaskedInfo&) = default;
};

}
