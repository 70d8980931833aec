#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A beam, chain or rope between two points, made of short graphics laid end to end. Its user calls SetLine in every
// pass while the ends move.
class SegmentedLine : public engine::Drawable
{
public:
    SegmentedLine();
    void Init(std::span<const std::string> graphicNames); // each segment shows one of them
    void SetLine(Vector2 line); // from its place
    void SetLine(Vector2 end, Vector2 start);
    // Each of these calls ends the effect of the one before.
    void Flash(float in, float hold, float out);
    void FlashIn(float seconds);
    void FlashOut(float seconds);
    void Fade(); // removes the line at the end

    bool SegmentOriginRightSide = false; // of the graphics
    float DistanceAdjustment = -5; // gap between segments
    float SegmentScaleY = 1;
    float MinDistanceKludge = 50; // a segment takes at least so much, also while its graphic loads
    float SegmentWidth = -1; // instead of the graphic's

private:
    engine::Drawable& EnsureSegment(std::size_t);
    float GetSegmentWidth(const engine::Drawable&) const;
    void TweenAlpha(float from, float to, float seconds);
    void LineAlpha(float);

    const Ref<engine::Drawable> line; // turned to the end
    std::vector<Ref<engine::Drawable>> segments;
    std::vector<std::string> graphics;
    engine::SimpleTween alphaTween;
    engine::SimpleTimer holdTimer;
};

}
