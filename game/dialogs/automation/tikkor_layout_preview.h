#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class TikkorLayoutSaveDef;

// The grid of a core with the pieces of a layout.
class TikkorLayoutPreview : public engine::Drawable
{
public:
    enum class PreviewStyle { Minimal, Detailed }; // signs for small boxes, or the pieces themselves
    void Init(PreviewStyle style, const TikkorLayoutSaveDef& layout);
    void Layout(float width, float height); // as large as fits, in the middle

private:
    void AddSigns(const TikkorPieceDef* piece, bool isOpen, Vector2 at);
    void AddSign(std::int32_t frame, const Color& tint, Vector2 at);

    Ref<engine::Drawable> cells;
    Vector2 size; // of all cells
};

}
