#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/display_tree.h"
#include "engine/display/quad_buffer_builder.h"
#include "game/names.h"

namespace game
{

// A strip along a line of points. Each part of it shows the whole picture; a stretched one shows it once from the first
// point to the last. Graphics with several frames may be played.
class DrawablePath : public engine::Drawable
{
public:
    DrawablePath(std::string_view graphic, bool stretchTexture, bool allowAnimations, bool defaultUVs);
    void SetPath(std::span<const Vector2>, float thickness); // fewer than two points: nothing
    void Clear();
    void InvertX(); // from the next SetPath on, like InvertY
    void InvertY();
    std::int32_t Sequence() const { return sequence; }
    void SetSequence(std::int32_t to) { sequence = to; }
    std::int32_t NumSequences() const { return static_cast<std::int32_t>(frames.size()); }
    std::int32_t NumFrames() const; // of its sequence

private:
    void PictureLoaded();
    void ShowNextFrame();
    void Draw();

    const Ref<engine::QuadBufferBuilder> mesh;
    const Ref<engine::Drawable> picture; // hidden; has its texture loaded, and keeps it
    const bool stretched;
    const bool plays;
    const bool wholeTexture;
    bool invertedX = false;
    bool invertedY = false;
    std::int32_t texture = -1;
    std::vector<std::vector<Rect>> frames; // by sequence
    std::int32_t sequence = 0;
    std::int32_t frame = 0;
    std::vector<Vector2> path;
    float thickness = 10;
    engine::SimpleTimer nextFrame;
};

}
