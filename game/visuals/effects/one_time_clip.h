#pragma once

#include "engine/display/forward.h"
#include "game/names.h"

namespace game
{

struct ClipLook {
    float Scale = 1;
    float Rotation = 0;
    bool Mirrored = false;
    std::optional<float> Depth; // none: by its place
};

// Plays the first sequence of a graphic once and removes it. Nobody needs to keep anything. It only shows: ask first
// whether the party is seen.
void PlayOneTimeClip(std::int32_t graphicID, Vector2 place, engine::Drawable& layer, const ClipLook& = {});

}
