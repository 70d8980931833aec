/*
 * Turns control points into a sampled curve and finds positions on it. Edits only mark the path as
 * dirty; the readers rebuild what they need first, the samples before the lengths, as these are
 * measured between samples. The fast lookup needs the samples alone, the accurate one also walks
 * through the lengths.
 */
#include "engine/core/spline_path.h"

namespace engine
{

using base::Vector2;

SplinePath::SplinePath(std::int32_t numSubSegments) : numSubSegments(numSubSegments)
{
    // The step between samples is 1 / (numSubSegments - 1), so 1 would divide by zero.
    assert(numSubSegments >= 2);
}

void SplinePath::Set(std::size_t index, Vector2 point)
{
    pathIsDirty = true;
    controlPoints[index] = point;
}

void SplinePath::Insert(std::size_t index, Vector2 point)
{
    // An index equal to Count() appends, which Add uses; Set and RemoveAt need an existing point.
    pathIsDirty = true;
    controlPoints.insert(controlPoints.begin() + static_cast<std::ptrdiff_t>(index), point);
}

void SplinePath::RemoveAt(std::size_t index)
{
    pathIsDirty = true;
    controlPoints.erase(controlPoints.begin() + static_cast<std::ptrdiff_t>(index));
}

bool SplinePath::Remove(Vector2 point)
{
    const auto found = std::find(controlPoints.begin(), controlPoints.end(), point);
    if (found == controlPoints.end())
        return false;
    RemoveAt(static_cast<std::size_t>(found - controlPoints.begin()));
    return true;
}

void SplinePath::Clear()
{
    pathIsDirty = true;
    controlPoints.clear();
}

const std::vector<Vector2>& SplinePath::Path()
{
    // The reference stays bound to the member, whose contents change when the path is rebuilt
    // after an edit.
    RecalculatePathIfDirty();
    return path;
}

const std::vector<float>& SplinePath::PathSegmentLengths()
{
    RecalculateSegmentLengthsIfDirty();
    return pathSegmentLengths;
}

float SplinePath::PathLength()
{
    RecalculateSegmentLengthsIfDirty();
    return pathLength;
}

// Each inner control point defines one quadratic Bézier segment.
void SplinePath::RecalculatePathIfDirty()
{
    if (!pathIsDirty)
        return;
    pathIsDirty = false;
    segmentLengthsIsDirty = true;
    path.clear();
    // Wraps around without points, but then the loop doesn't run and the value isn't used.
    const std::size_t last = controlPoints.size() - 1;
    // Four points A, B, C, D give two segments: A to the middle of BC, pulled by B, and from there
    // to D, pulled by C. With 20 samples per segment the path has 19 + 20 = 39.
    for (std::size_t k = 1; k + 1 < controlPoints.size(); ++k) {
        const Vector2 middle = controlPoints[k];
        const Vector2 start = k == 1 ? controlPoints[0] : Lerp(controlPoints[k - 1], middle, 0.5f);
        const Vector2 end = k + 1 == last ? controlPoints[last] : Lerp(middle, controlPoints[k + 1], 0.5f);
        // The end of a segment is the start of the next one.
        const std::int32_t samples = k + 1 == last ? numSubSegments : numSubSegments - 1;
        for (std::int32_t i = 0; i < samples; ++i) {
            const float t = static_cast<float>(i) / static_cast<float>(numSubSegments - 1), rest = 1 - t;
            path.push_back(end * (t * t) + (start * (rest * rest) + middle * (t * (2 * rest))));
        }
    }
}

void SplinePath::RecalculateSegmentLengthsIfDirty()
{
    RecalculatePathIfDirty();
    if (!segmentLengthsIsDirty)
        return;
    segmentLengthsIsDirty = false;
    pathSegmentLengths.clear();
    pathLength = 0;
    for (std::size_t i = 1; i < path.size(); ++i) {
        pathSegmentLengths.push_back(Distance(path[i - 1], path[i]));
        pathLength += pathSegmentLengths.back();
    }
}

Vector2 SplinePath::GetPositionAlongPath_Fast(float t)
{
    RecalculatePathIfDirty();
    if (path.empty())
        return {};
    // The last step is limited to the last sample.
    const float place = (t > 0 ? std::min(t, 1.0f) : 0.0f) * static_cast<float>(path.size());
    // With 39 samples, t = 0.5 gives place 19.5, halfway between samples 19 and 20. From place 38
    // on, both indices are 38 and the position rests at the end.
    const std::size_t from = std::min(static_cast<std::size_t>(place), path.size() - 1);
    const std::size_t to = std::min(static_cast<std::size_t>(std::ceil(place)), path.size() - 1);
    return Lerp(path[from], path[to], place - static_cast<float>(from));
}

Vector2 SplinePath::GetPositionAlongPath_Accurate(float t)
{
    RecalculateSegmentLengthsIfDirty();
    if (path.empty())
        return {};
    // Written as a negation so that NaN also gives the start.
    if (!(t > 0))
        return path.front();
    if (t >= 1)
        return path.back();
    float left = pathLength * t;
    for (std::size_t i = 0; i < pathSegmentLengths.size(); ++i) {
        const float length = pathSegmentLengths[i];
        // The strict comparison skips segments of length 0, so the division is never by zero. With
        // lengths 1 and 3, t = 0.5 leaves 2, then 1 after the first segment, and ends a third of
        // the way into the second.
        if (left < length)
            return Lerp(path[i], path[i + 1], left / length);
        left -= length;
    }
    // Reached when rounding leaves a small rest after the last segment, or when the whole path has
    // length 0.
    return path.back();
}

}
