#pragma once

#include "base/object.h"
#include "engine/display/forward.h"

namespace engine
{

enum class MaskLevel : std::uint8_t { OuterMask, InnerMask };

// The mask that limits what a node draws.
struct MaskedInfo {
    bool Masked = false;
    std::int32_t Layer = 0;
    base::Weak<Drawable> MaskClip; // node of the mask, if it follows one
    MaskLevel Level = MaskLevel::OuterMask;
    MaskType Type = MaskType::Mask;
    std::optional<std::int32_t> OuterLayer = {}; // of the outer mask around an inner one

    friend bool operator==(const MaskedInfo&, const MaskedInfo&) = default;
};

}
