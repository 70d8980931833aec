/*
 * Lays pooled drawables along the x axis of an inner drawable and turns that towards the end
 * point, so the segments themselves need only x positions. SetLine takes or gives back segments
 * until they cover the length, then scales the last one to fit. Flashes and fades change the alpha
 * of the inner drawable through one shared tween.
 */
#include "game/visuals/effects/segmented_line.h"

#include "base/log.h"
#include "engine/core/util/looks_random.h"
#include "engine/foundation/object_pool.h"

namespace game
{

namespace
{

using Segments = engine::SharedPool<engine::Drawable, SegmentedLine>;
constexpr float FadeTime = 0.4f;

void GiveBack(engine::Drawable& segment)
{
    segment.RemoveFromParent();
    Segments::Instance().ReturnObject(&segment);
}

}

SegmentedLine::SegmentedLine() : line(New<engine::Drawable>())
{
    addChild(line);
}

// Old segments must go first, because a graphic is chosen only when a segment is taken from the
// pool.
void SegmentedLine::Init(std::span<const std::string> graphicNames)
{
    for (const Ref<engine::Drawable>& segment : std::exchange(segments, {}))
        GiveBack(*segment);
    graphics.assign(graphicNames.begin(), graphicNames.end());
    SetLine({1, 1});
}

void SegmentedLine::SetLine(Vector2 end, Vector2 start)
{
    SetLine(end - start);
}

// Grows by one at most, so i may not exceed the present count. Kept segments keep their random
// graphic, and the line doesn't flicker when SetLine runs in every pass.
engine::Drawable& SegmentedLine::EnsureSegment(std::size_t i)
{
    if (i == segments.size()) {
        const Ref<engine::Drawable> segment = Segments::Instance().GetNextObject();
        segment->LoadFromGraphicName(
            graphics[std::size_t(engine::LooksRandom().Next(0, std::int32_t(graphics.size())))]);
        segment->gotoAndPlay(0);
        line->addChild(segment);
        segments.push_back(segment);
    }
    return *segments[i];
}

float SegmentedLine::GetSegmentWidth(const engine::Drawable& segment) const
{
    return std::max(MinDistanceKludge, SegmentWidth > 0 ? SegmentWidth : segment.Width());
}

void SegmentedLine::SetLine(Vector2 to)
{
    // Each segment after the first adds at least this sum; at 0 or less the loop below might never
    // end. With -60 and 50 the minimum becomes 65, which leaves 5 a segment.
    if (DistanceAdjustment + MinDistanceKludge <= 0) {
        base::Log::Error("Distance adjustment + min distance kludge is less than 0... we'll be going backwards to "
                         "infinity if graphic isn't loaded... adjusting min distance kludge");
        MinDistanceKludge = std::abs(DistanceAdjustment) + 5;
    }
    const float length = std::hypot(to.x, to.y);
    // A line without length keeps its last direction.
    if (length > 0.00001f)
        line->SetRotation(std::atan2(-to.y, to.x) * 57.29578f);

    float sum = 0;
    float lastWidth = 0;
    std::size_t used = 0;
    while (length > sum && !graphics.empty()) {
        engine::Drawable& segment = EnsureSegment(used);
        // Undoes the scaling from the last pass, when this segment may have been the end.
        segment.SetScaleX(1);
        segment.SetScaleY(SegmentScaleY);
        lastWidth = GetSegmentWidth(segment);
        const float gap = used > 0 ? DistanceAdjustment : 0;
        const float start = sum + gap;
        sum = start + lastWidth;
        segment.SetXYUnrounded(SegmentOriginRightSide ? sum + DistanceAdjustment : start, 0);
        ++used;
    }
    while (segments.size() > used) {
        GiveBack(*segments.back());
        segments.pop_back();
    }
    if (used == 0)
        return;
    engine::Drawable& last = *segments.back(); // ends exactly there
    // With length 100, width 50 and adjustment -5, segments start at 0, 45 and 90, and the third
    // gets a scale of 0.2.
    last.SetScaleX((length - (sum - lastWidth)) / lastWidth);
    if (SegmentOriginRightSide)
        last.SetXYUnrounded(length + DistanceAdjustment, 0);
}

void SegmentedLine::LineAlpha(float alpha)
{
    line->SetAlpha(alpha);
}

// Drops the timer and the callback of the effect before, so that an old Flash can't fade out a new
// one. Callers must therefore set OnFinish after this call.
void SegmentedLine::TweenAlpha(float from, float to, float seconds)
{
    holdTimer.Stop();
    alphaTween.Init(Bind<&SegmentedLine::LineAlpha>(this), engine::SimpleTween::EaseLinear, from, to, seconds);
    alphaTween.ForceUpdateCall();
    alphaTween.OnFinish = nullptr;
}

void SegmentedLine::Flash(float in, float hold, float out)
{
    TweenAlpha(0, 1, in);
    alphaTween.OnFinish
        = Bind(this, [this, hold, out] { holdTimer.Start(hold, Bind(this, [this, out] { FlashOut(out); })); });
}

void SegmentedLine::FlashIn(float seconds)
{
    TweenAlpha(0, 1, seconds);
}

void SegmentedLine::FlashOut(float seconds)
{
    TweenAlpha(line->Alpha(), 0, seconds);
}

void SegmentedLine::Fade()
{
    TweenAlpha(line->Alpha(), 0, FadeTime);
    alphaTween.OnFinish = Bind(this, [this] { RemoveFromParent(); });
}

}
