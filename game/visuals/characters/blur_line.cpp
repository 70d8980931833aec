/*
 * Lays one nine-cut strip along a vector from this node's origin and fades it. The setters store
 * line, height and centring, and Place() turns them into width, position and rotation. One tween
 * drives the strip's alpha for both Fade and Flash; a timer holds the flash between its rise and
 * its fall.
 */
#include "game/visuals/characters/blur_line.h"

#include <numbers>

namespace game
{

using engine::SimpleTween;

BlurLine::BlurLine() : strip(New<engine::Drawable>())
{
    addChild(strip);
    strip->SetNineRect({0, 0.499f, 1, 0.5f});
}

void BlurLine::Init(std::int32_t graphic, float startAlpha, std::int32_t height, bool center)
{
    strip->LoadFromGraphicID(graphic);
    Reset(startAlpha, height, center);
}

void BlurLine::Init(std::string_view graphic, float startAlpha, std::int32_t height, bool center)
{
    strip->LoadFromGraphicName(graphic);
    Reset(startAlpha, height, center);
}

void BlurLine::Reset(float startAlpha, std::int32_t height, bool center)
{
    // A fade or flash left from earlier use would overwrite the new alpha.
    fadeTween.Stop();
    upTimer.Stop();
    centered = center;
    SetLine({1, 1});
    SetStripAlpha(startAlpha);
    SetHeight(height);
}

void BlurLine::SetHeight(std::int32_t height)
{
    if (height == -1)
        return;
    strip->SetHeight(static_cast<float>(height));
    top = centered ? static_cast<float>(-(height / 2)) : 0;
    Place();
}

void BlurLine::SetLine(Vector2 to, bool unflipped)
{
    line = to;
    noFlip = unflipped;
    Place();
}

void BlurLine::Place()
{
    const float length = line.Length();
    strip->SetWidth(length);
    // Without length there is no direction, and the division below would be by zero.
    if (length <= 0.00001f)
        return;
    Vector2 corner{0, top};
    // Half the height, square to the line: for line (10, 0) and height 4 the corner is (0, -2).
    if (centered && UseCenterPivot)
        corner = Vector2{line.y, -line.x} * (strip->Height() / 2 / length);
    // To the left it would stand on its head, so it runs from the other end.
    const bool flipped = line.x < 0 && !noFlip;
    strip->SetXYUnrounded(flipped ? corner + line : corner);
    const float angle = std::atan2(-line.y, line.x) / std::numbers::pi_v<float> * 180;
    strip->SetRotation(flipped ? angle + 180 : angle);
}

void BlurLine::FadeOut(float seconds)
{
    fadeTween.Init(Bind<&BlurLine::SetStripAlpha>(this), SimpleTween::EaseLinear, strip->Alpha(), 0, seconds);
    fadeTween.OnFinish = nullptr;
}

void BlurLine::Fade()
{
    FadeOut(0.4f);
    // Set after FadeOut, which clears the handler.
    fadeTween.OnFinish = Bind(this, [this] { RemoveFromParent(); });
}

void BlurLine::Flash(float in, float up, float out)
{
    upTimer.Stop();
    fadeTween.Init(Bind<&BlurLine::SetStripAlpha>(this), SimpleTween::EaseLinear, 0, 1, in);
    fadeTween.ForceUpdateCall();
    // Rise, hold and fall follow each other: Flash(0.1, 0.2, 0.3) takes about 0.6 s.
    fadeTween.OnFinish = Bind(this, [this, up, out] { upTimer.Start(up, Bind(this, [this, out] { FadeOut(out); })); });
}

}
