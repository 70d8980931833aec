#pragma once

#include "engine/display/forward.h"
#include "game/names.h"

namespace engine
{
class DrawableAnimator;
}

namespace game
{

struct ClipLook {
    float Scale = 1;
    float Rotation = 0;
    bool Mirrored = false;
    std::optional<float> Depth; // none: by its place
};

// Plays the first sequence of a graphic once and removes it. Nobody needs to keep anything, but the result can move it
// or end it early. It only shows: ask first whether the party is seen.
engine::DrawableAnimator& PlayOneTimeClip(
    std::int32_t graphicID, Vector2 place, engine::Drawable& layer, const ClipLook& = {});

}
