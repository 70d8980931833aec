#pragma once

#include "base/callback.h"
#include "base/vector.h"
#include "engine/display/forward.h"

namespace engine::Utils
{

// Converts a point from one node's coordinates to another's.
base::Vector2 TransformPoint(
    const Drawable& fromSpace, const Drawable& toSpace, base::Vector2 fromOffset = {}, base::Vector2 toOffset = {});

// Calls back at each frame from `start` to `end` with the progress in this range, and whether it is the last.
void MapAnimationSubSequenceToCallback(Drawable& drawable, std::int32_t sequence, std::optional<std::int32_t> start,
    std::optional<std::int32_t> end, const base::Callback<void(float fraction, bool finished)>& callback,
    bool add = false);

void PrintGraphicDebugInfo(const Drawable* drawable); // writes to the log

}
