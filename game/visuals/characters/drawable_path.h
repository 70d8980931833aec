#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class DrawablePath : public engine::Drawable
{
public:
    DrawablePath(std::string_view graphic, bool stretchTexture, bool allowAnimations, bool defaultUVs);
    void SetPath(std::span<const Vector2>, float thickness);
    void Clear();
    void InvertX();
    void InvertY();
    std::int32_t Sequence() const;
    void SetSequence(std::int32_t to);
    std::int32_t NumSequences() const;
    std::int32_t NumFrames() const;
};

}
