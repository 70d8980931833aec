/*
 * Works out ranges, angles, rectangles and point paths from the arguments alone, without shared
 * state. Larger helpers rest on smaller ones: the distance to a line is measured to the projected
 * point, signed angles start from normalized ones, and the returning form of GetSmoothPath fills a
 * list through the other form. Several functions answer degenerate input, such as an empty range
 * or a segment without length, before they divide.
 */
#include "engine/core/util/utils_geometry.h"

namespace engine::Utils
{

float GetRatio(float value, float lower, float upper)
{
    // The range check comes first, since equal limits would divide by zero and std::clamp needs
    // ordered ones. 15 between 10 and 20 gives 0.5.
    return lower >= upper ? 0 : std::clamp((std::clamp(value, lower, upper) - lower) / (upper - lower), 0.0f, 1.0f);
}

float GaussianFunction(float x, float a, float b, float c, float d)
{
    // The exponent is 0 at x = b, so the peak is 1 + d. With the default arguments, x = 50 gives
    // 1.5 and x = 60 gives 2^-0.5 + 0.5, about 1.21.
    return std::pow(a, -(x - b) * (x - b) / (2 * c * c)) + d;
}

float NormalizeAndInvertByLimit(float value, float limit)
{
    // The tiny lower bound keeps the divisor above 0. With a limit of 0, a value of 0 gives 1 and
    // a positive value gives 0.
    const float part = value / std::max(limit, std::numeric_limits<float>::denorm_min());
    return part < 0 ? 1 : 1 - std::min(part, 1.0f);
}

float LoopSequencePercentByStrideAndDistance(float currentPercent, float stride, float distance)
{
    // Only the fraction of the cycles counts: distance 10, stride 4 and 0.5 of the way make 1.25
    // cycles, so the result is 0.25.
    const float cycles = distance / stride * currentPercent;
    return std::clamp(cycles - std::floor(cycles), 0.0f, 1.0f);
}

std::int32_t ClampQuad(Quad value, std::int32_t min, std::int32_t max)
{
    // Narrowing can't overflow, because both limits come from 32-bit values.
    return static_cast<std::int32_t>(ClampQuad(value, std::int64_t(min), std::int64_t(max)));
}

std::int64_t ClampQuad(Quad value, std::int64_t min, std::int64_t max)
{
    // NaN has no integer equivalent, so it is replaced by the lower limit before the conversion.
    return Quad::IsNaN(value) ? min : static_cast<std::int64_t>(Quad::Clamp(value, min, max));
}

float ClampQuad(Quad value, float min, float max)
{
    return static_cast<float>(static_cast<double>(Quad::Clamp(value, double(min), double(max))));
}

base::Vector2 ProjectOnSegment(
    base::Vector2 point, base::Vector2 start, base::Vector2 end, bool clampProjectionToSegment)
{
    const base::Vector2 along = end - start;
    const float square = along.SquareLength();
    // Without a length there is no direction, and the division below would be by zero.
    if (square == 0)
        return start;
    // The position along the segment, 0 at the start and 1 at the end. For (0,0) to (10,0) and the
    // point (15,3) it is 150 / 100 = 1.5: clamped this gives the end, otherwise (15,0).
    const float t = Dot(point - start, along) / square;
    // The negated test also catches a NaN position, which then yields `end`.
    if (clampProjectionToSegment && !(t > 0 && t < 1))
        return t < 0.5f ? start : end;
    return start + along * t;
}

float DistanceToLine(base::Vector2 start, base::Vector2 end, base::Vector2 point, bool clampToSegment)
{
    return Distance(point, ProjectOnSegment(point, start, end, clampToSegment));
}

bool IsPointInCircle(base::Vector2 point, base::Vector2 center, float radius)
{
    // A point exactly on the edge is outside, so a radius of 0 contains nothing.
    return Distance(center, point) < radius;
}

bool IsRectInCircle(const base::Rect& rect, base::Vector2 center, float radius)
{
    // A circle is convex, so it holds the whole rectangle once it holds the four corners.
    for (const float x : {rect.x, rect.Right()})
        for (const float y : {rect.y, rect.Bottom()})
            if (!IsPointInCircle({x, y}, center, radius))
                return false;
    return true;
}

base::Vector2 AngleToVector2(float angleInRads)
{
    return {std::sin(angleInRads), std::cos(angleInRads)};
}

base::Vector2 RotatePoint(base::Vector2 point, float radians)
{
    // Positive angles turn x towards y, the opposite sense to AngleToVector2: (1,0) turned by a
    // quarter becomes (0,1).
    const float c = std::cos(radians), s = std::sin(radians);
    return {point.x * c - point.y * s, point.x * s + point.y * c};
}

double ScaleAngleRadians(double radians, double scaleX, double scaleY)
{
    // Scaling both components and using atan2 keeps the quadrant. The result lies between -pi and
    // pi, so 270 degrees with scales of 1 comes back as -90.
    return std::atan2(std::sin(radians) * scaleY, std::cos(radians) * scaleX);
}

double ScaleAngle(double degrees, double scaleX, double scaleY)
{
    constexpr double pi = 3.141592653589793;
    return ScaleAngleRadians(degrees * pi / 180, scaleX, scaleY) * 180 / pi;
}

float Heading(base::Vector2 direction)
{
    // atan2 counts from x towards y, hence the subtraction. The result isn't normalized: (-1,0)
    // gives -90, not 270.
    return 90 - std::atan2(direction.y, direction.x) * 180 / 3.1415927f;
}

float NormalizeAngle(float degrees)
{
    // fmod keeps the sign, so -30 stays -30 and needs a full turn added to become 330.
    const float turn = std::fmod(degrees, 360.0f), angle = turn < 0 ? turn + 360 : turn;
    return angle < 360 ? angle : 0; // rounding of tiny negative angles can give 360
}

float NormalizeAngleDelta(float degrees)
{
    const float angle = NormalizeAngle(degrees);
    return angle > 180 ? angle - 360 : angle;
}

base::Vector2 LerpRect(const base::Rect& rect, base::Vector2 t)
{
    return {rect.x + rect.width * std::clamp(t.x, 0.0f, 1.0f), rect.y + rect.height * std::clamp(t.y, 0.0f, 1.0f)};
}

base::Vector2 LerpUVRect(const base::Rect& rect, base::Vector2 t)
{
    // Flipped before LerpRect clamps it, so t.y = 0 gives the bottom edge and 1 the top.
    return LerpRect(rect, {t.x, 1 - t.y});
}

base::Rect MergeRect(const base::Rect& a, const base::Rect& b)
{
    // One side of 0 is enough to count as empty. If both rectangles are empty, b is returned.
    if (a.width == 0 || a.height == 0)
        return b;
    return b.width == 0 || b.height == 0 ? a : a.Around(b);
}

base::Rect ClipRect(const base::Rect& rect, const base::Rect& maxBounds)
{
    const float x = std::max(rect.x, maxBounds.x), y = std::max(rect.y, maxBounds.y);
    return {x, y, std::min(rect.Right(), maxBounds.Right()) - x, std::min(rect.Bottom(), maxBounds.Bottom()) - y};
}

base::Vector2 ClampToRect(base::Vector2 point, const base::Rect& maxBounds)
{
    // The upper limit is applied last, so it wins if the bounds have a negative size.
    return {std::min(std::max(point.x, maxBounds.x), maxBounds.Right()),
        std::min(std::max(point.y, maxBounds.y), maxBounds.Bottom())};
}

base::Rect ClampRect(const base::Rect& rect, const base::Rect& maxBounds)
{
    // The size is reduced first, so that the position limits below leave room for it. A width of
    // 20 at x = 95 within 0 … 100 moves to x = 80.
    const float width = std::min(rect.width, maxBounds.width), height = std::min(rect.height, maxBounds.height);
    return {std::max(std::min(rect.x, maxBounds.Right() - width), maxBounds.x),
        std::max(std::min(rect.y, maxBounds.Bottom() - height), maxBounds.y), width, height};
}

base::Rect TransformRect(const base::Rect& rect, const base::Matrix& matrix)
{
    // Infinite start values let the first corner replace both.
    base::Vector2 least{HUGE_VALF, HUGE_VALF}, most{-HUGE_VALF, -HUGE_VALF};
    for (const float x : {rect.x, rect.Right()})
        for (const float y : {rect.y, rect.Bottom()}) {
            const base::Vector2 corner = matrix.Apply({x, y}).XY();
            least = {std::min(least.x, corner.x), std::min(least.y, corner.y)};
            most = {std::max(most.x, corner.x), std::max(most.y, corner.y)};
        }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

float FindScaleToFit(float baseWidth, float baseHeight, float maxWidth, float maxHeight)
{
    const float wide = maxWidth / baseWidth, high = maxHeight / baseHeight;
    if (maxWidth > 0 && maxHeight > 0)
        return std::min(wide, high);
    return maxWidth > 0 ? wide : maxHeight > 0 ? high : 1;
}

std::vector<base::Vector2> GetSmoothPath(std::span<const base::Vector2> controlPoints, std::int32_t smoothingSegments)
{
    std::vector<base::Vector2> path;
    GetSmoothPath(path, controlPoints, smoothingSegments);
    return path;
}

void GetSmoothPath(
    std::vector<base::Vector2>& outList, std::span<const base::Vector2> controlPoints, std::int32_t smoothingSegments)
{
    // Cleared before the check, so too few points or segments leave an empty list, not a copy of
    // the control points. The control points must not be a view of `outList`.
    outList.clear();
    const std::size_t count = controlPoints.size();
    if (count < 3 || smoothingSegments < 2)
        return;
    const auto middle = [&](std::size_t i) { return (controlPoints[i] + controlPoints[i + 1]) * 0.5f; };
    // Each inner control point adds smoothingSegments - 1 points, and the end adds one: 4 points
    // with 20 segments make 2 * 19 + 1 = 39.
    outList.reserve((count - 2) * static_cast<std::size_t>(smoothingSegments - 1) + 1);
    for (std::size_t i = 1; i + 1 < count; ++i) {
        // Neighbouring curves share a midpoint and run along the same segment there, so they join
        // without a corner. The first and last curve reach the real ends of the path.
        const base::Vector2 start = i == 1 ? controlPoints[0] : middle(i - 1);
        const base::Vector2 end = i + 2 == count ? controlPoints[count - 1] : middle(i);
        // Stops before the curve's end, as the next curve starts with that point.
        for (std::int32_t j = 0; j < smoothingSegments - 1; ++j)
            outList.push_back(Bezier(
                start, controlPoints[i], end, static_cast<float>(j) / static_cast<float>(smoothingSegments - 1)));
    }
    outList.push_back(controlPoints[count - 1]);
}

float GetPathLength(std::span<const base::Vector2> path)
{
    float length = 0;
    for (std::size_t i = 1; i < path.size(); ++i)
        length += Distance(path[i - 1], path[i]);
    return length;
}

base::Vector2 GetPositionAlongPath(std::span<const base::Vector2> path, float t)
{
    if (path.empty())
        return {};
    // Scaled by the number of points: with 4 points, t = 0.5 gives the third and t = 0.75 already
    // the last, where the position stays.
    const float place = std::clamp(t, 0.0f, 1.0f) * static_cast<float>(path.size());
    const std::size_t last = path.size() - 1;
    const std::size_t from = std::min(static_cast<std::size_t>(place), last), to = std::min(from + 1, last);
    return path[from] + (path[to] - path[from]) * std::min(place - static_cast<float>(from), 1.0f);
}

}
