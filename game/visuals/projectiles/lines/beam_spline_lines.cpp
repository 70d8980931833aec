/*
 * Covers a straight line or a curved path with copies of a graphic laid end to end. An update gets
 * the length of one copy from Step, lets SetLength take or return copies until they fit, and then
 * places them in order. Copies are borrowed from a pool and have to go back to it. If the graphic
 * isn't loaded yet, Step asks to be told, and the update runs again then.
 */
#include "game/visuals/projectiles/lines/beam_spline_lines.h"

#include "engine/core/spline_path.h"
#include "engine/core/util/looks_random.h"

namespace game
{

using engine::Drawable;

LineOfCopies::LineOfCopies(std::vector<std::int32_t> graphicIDs, float lengthAdjust, bool useFlippedX)
    : facing(useFlippedX ? -1.f : 1.f),
      graphicIDs(std::move(graphicIDs)),
      lengthAdjust(lengthAdjust)
{
}

// A pooled drawable may still carry the settings of its last use, so scale, frame and looping are
// set anew here.
Ref<Drawable> LineOfCopies::Take(std::int32_t graphicID)
{
    const Ref<Drawable> copy = GetPoolDrawableByGraphicID(graphicID);
    copy->SetMouseEnabled(false);
    copy->SetStopAtEnd(false);
    copy->SetScale(1);
    copy->gotoAndPlay(0);
    addChild(copy);
    return copy;
}

void LineOfCopies::Add()
{
    const auto count = static_cast<std::int32_t>(graphicIDs.size());
    const std::int32_t choice = count > 1 ? engine::LooksRandom().Next(0, count) : 0;
    // An empty list falls back to graphic 1.
    copies.push_back(Take(count > 0 ? graphicIDs[static_cast<std::size_t>(choice)] : 1));
    Prepare(*copies.back());
}

void LineOfCopies::Clear()
{
    listen.Clear();
    // The list is emptied before the copies go back, so the line no longer refers to them.
    for (const Ref<Drawable>& copy : std::exchange(copies, {}))
        ReturnPoolDrawableByGraphicID(copy);
}

// Returns 0 while no length is known, and callers then leave the line as it is. The first copy is
// measured for all of them: a width of 110 with an adjustment of -10 gives 100.
float LineOfCopies::Step()
{
    listen.Clear();
    if (copies.empty())
        Add();
    Drawable& first = *copies.front();
    if (const float step = first.OriginalWidth() + lengthAdjust; first.Loaded() && step > 0)
        return step;
    if (!first.Loaded())
        listen(first.OnGraphicLoaded, Bind<&LineOfCopies::Update>(this));
    else
        Clear();
    return 0;
}

// For 3.4 steps there are four copies, the last at 0.4 of its width; for 3.0, three whole ones.
// Negative lengths give none.
void LineOfCopies::SetLength(float steps)
{
    const auto count = static_cast<std::size_t>(std::max(0.f, std::ceil(steps)));
    while (copies.size() < count)
        Add();
    while (copies.size() > count) {
        ReturnPoolDrawableByGraphicID(copies.back());
        copies.pop_back();
    }
    // A copy that was the shortened last one may now lie in the middle, so all are made whole
    // first.
    for (const Ref<Drawable>& copy : copies)
        copy->SetScaleX(facing);
    // The count has to be checked too: -0.5 steps leave a part of 0.5 but no copy to shorten.
    if (const float part = steps - std::floor(steps); part > 0 && count > 0)
        copies.back()->SetScaleX(facing * part);
}

void LineOfCopies::Place(Drawable& copy, Vector2 at, Vector2 direction) const
{
    copy.SetXYUnrounded(at);
    // Turns radians into degrees, with y negated because it grows downwards: {0, -1} gives 90.
    copy.SetRotation(std::atan2(-direction.y, direction.x) * 57.29578f);
}

// --- Straight

BeamLine::BeamLine(std::int32_t graphicID, float lengthAdjust, bool useFlippedX)
    : BeamLine(std::vector{graphicID}, lengthAdjust, useFlippedX)
{
}

BeamLine::BeamLine(std::vector<std::int32_t> graphicIDs, float lengthAdjust, bool useFlippedX)
    : LineOfCopies(std::move(graphicIDs), lengthAdjust, useFlippedX)
{
}

void BeamLine::SetLine(Vector2 to)
{
    line = to;
    Update();
}

void BeamLine::Update()
{
    const float step = Step();
    if (step <= 0)
        return;
    const Vector2 direction = line.Normalized();
    // A line of 250 with steps of 100 puts copies at 0, 100 and 200, the last at half width.
    SetLength(line.Length() / step);
    for (std::size_t i = 0; i < copies.size(); ++i)
        Place(*copies[i], direction * (step * static_cast<float>(i)), direction);
    if (!EndcapGraphicId)
        return;
    // The two caps are taken once and kept for later updates. The first is mirrored, so that they
    // face away from each other.
    while (caps.size() < 2)
        caps.push_back(Take(*EndcapGraphicId));
    caps[0]->SetScaleX(-facing);
    caps[1]->SetScaleX(facing);
    Place(*caps[0], {}, direction);
    Place(*caps[1], line, direction);
}

void BeamLine::Clear()
{
    LineOfCopies::Clear();
    for (const Ref<Drawable>& cap : std::exchange(caps, {}))
        ReturnPoolDrawableByGraphicID(cap);
}

void BeamLine::SetFrameByPercentOfSequence(float percent, std::optional<std::int32_t> sequenceLength)
{
    for (const Ref<Drawable>& copy : copies)
        copy->SetFrameByPercentOfSequence(percent, sequenceLength);
    for (const Ref<Drawable>& cap : caps)
        cap->SetFrameByPercentOfSequence(percent, sequenceLength);
}

// --- Along a path

SplineLine::SplineLine(std::int32_t graphicID, float lengthAdjust, bool useFlippedX)
    : SplineLine(std::vector{graphicID}, lengthAdjust, useFlippedX)
{
}

SplineLine::SplineLine(std::vector<std::int32_t> graphicIDs, float lengthAdjust, bool useFlippedX)
    : LineOfCopies(std::move(graphicIDs), lengthAdjust, useFlippedX)
{
}

void SplineLine::SetPath(engine::SplinePath& to)
{
    path = &to;
    // A new path is shown whole, whatever part of the last one was visible.
    start = 0;
    end = 1;
    SetAlpha(1);
    Update();
}

void SplineLine::SetStartOffsetPercent(float to)
{
    start = to;
    Update();
}

void SplineLine::SetEndOffsetPercent(float to)
{
    end = to;
    Update();
}

void SplineLine::Prepare(Drawable& copy)
{
    if (StartAtRandomFrame)
        copy.gotoAndPlayByPercentOfSequence(engine::LooksPart());
    // The flip survives SetLength, which touches only the x scale, and Take undoes it on the next
    // use.
    if (StartWithYRandomlyFlipped && engine::LooksPart() > 0.5f)
        copy.SetScaleY(-1);
    // Copies can be added long after SetFramerate, and take over the line's rate here.
    copy.SetFramerate(Framerate());
}

void SplineLine::Update()
{
    // With a given length nothing is measured, so the line needn't wait for its graphic.
    const float step = OverrideSegementLength ? *OverrideSegementLength : Step();
    if (step <= 0 || !path)
        return;
    const float whole = path->PathLength();
    SetLength((end - start) * whole / step);
    float share = start;
    Vector2 at = path->GetPositionAlongPath_Accurate(share);
    // Each copy starts where the one before it ended and points to the next place on the path.
    // With a path of 1000, steps of 100 and a range from 0.25 to 0.75, five copies begin at 0.25,
    // 0.35 and so on.
    for (const Ref<Drawable>& copy : copies) {
        share += step / whole;
        const Vector2 next = path->GetPositionAlongPath_Accurate(share);
        Place(*copy, at, next - at);
        at = next;
    }
}

void SplineLine::SetFramerate(float targetFPS)
{
    Drawable::SetFramerate(targetFPS);
    for (const Ref<Drawable>& copy : copies)
        copy->SetFramerate(targetFPS);
}

void SplineLine::SetFrameByPercentOfSequence(float percent, std::optional<std::int32_t> sequenceLength)
{
    for (const Ref<Drawable>& copy : copies)
        copy->SetFrameByPercentOfSequence(percent, sequenceLength);
}

}
