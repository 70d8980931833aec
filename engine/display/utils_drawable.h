#pragma once

#include "base/callback.h"
#include "base/vector.h"
#include "engine/display/forward.h"

namespace engine::Utils
{

// Where a point of one node lies in another's coordinates.
base::Vector2 TransformPoint(
    const Drawable& fromSpace, const Drawable& toSpace, base::Vector2 fromOffset = {}, base::Vector2 toOffset = {});

// Tells at each frame from `start` to `end` which part of that stretch is over, and at the last that it is finished.
void MapAnimationSubSequenceToCallback(Drawable& drawable, std::int32_t sequence, std::optional<std::int32_t> start,
    std::optional<std::int32_t> end, const base::Callback<void(float fraction, bool finished)>& callback,
    bool add = false);

void PrintGraphicDebugInfo(const Drawable* drawable); // to the log

}
