#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// A streak, a ring and a strip along a path.
class BlurLine : public engine::Drawable
{
public:
    void Init(std::int32_t graphic, float startAlpha = 0.45f, std::int32_t height = -1, bool centered = false);
    void Init(std::string_view graphic, float startAlpha = 0.45f, std::int32_t height = -1, bool centered = false);
    void Reset(float startAlpha, std::int32_t height, bool centered);
    void SetLine(Vector2 line, bool noFlip = false);
    void SetLine(Vector2 end, Vector2 start, bool noFlip = false);
    void SetHeight(std::int32_t); // −1 keeps it
    void SetNineRect(Rect);
    bool UseCenterPivot = false;
    void Fade(); // 0.4 s, then leaves its parent
    void Flash(float in, float up, float out); // stays
};

}
