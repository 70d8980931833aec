#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// A strip between two points that fades: the streak behind who jumps, a slash, a beam.
class BlurLine : public engine::Drawable
{
public:
    BlurLine();
    void Init(std::int32_t graphic, float startAlpha = 0.45f, std::int32_t height = -1, bool centered = false);
    void Init(std::string_view graphic, float startAlpha = 0.45f, std::int32_t height = -1, bool centered = false);
    void Reset(float startAlpha, std::int32_t height, bool centered);
    void SetLine(Vector2 line, bool noFlip = false);
    void SetLine(Vector2 end, Vector2 start, bool noFlip = false) { SetLine(end - start, noFlip); }
    void SetHeight(std::int32_t); // −1 keeps it
    void SetNineRect(const Rect& cuts) { strip->SetNineRect(cuts); }
    bool UseCenterPivot = false; // a centred strip has its middle on the line
    void Fade(); // 0.4 s, then leaves its parent
    void Flash(float in, float up, float out); // the line stays afterwards

private:
    void Place();
    void SetStripAlpha(float to) { strip->SetAlpha(to); }
    void FadeOut(float seconds);

    const Ref<engine::Drawable> strip;
    Vector2 line;
    bool noFlip = false;
    bool centered = false;
    float top = 0; // of the strip
    engine::SimpleTween fadeTween;
    engine::SimpleTimer upTimer;
};

}
