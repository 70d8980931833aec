#pragma once

#include "base/matrix.h"
#include "base/rect.h"
#include "engine/foundation/quad.h"

// Ranges, directions, rectangles and paths. Angles are in radians unless the name says degrees. Values are clamped only
// where stated.
namespace engine::Utils
{

// --- Ranges

constexpr float Map01ToRange(float number, float toLower, float toUpper)
{
    return (toUpper - toLower) * number + toLower;
}
constexpr float MapTo01(float number, float fromLower, float fromUpper)
{
    return (number - fromLower) / (fromUpper - fromLower);
}
constexpr float MapFromToRange(float number, float fromLower, float fromUpper, float toLower, float toUpper)
{
    return MapTo01(number, fromLower, fromUpper) * (toUpper - toLower) + toLower;
}
float GetRatio(float value, float lower, float upper); // clamped to 0 … 1; 0 for an empty range
float GaussianFunction(
    float x, float a = 2, float b = 50, float c = 10, float d = 0.5f); // a bell curve around b on top of d
float NormalizeAndInvertByLimit(float value, float limit); // 1 at 0, falling to 0 at the limit
// Progress of something that repeats every `stride` along its way.
float LoopSequencePercentByStrideAndDistance(float currentPercent, float stride, float distance);

std::int32_t ClampQuad(Quad value, std::int32_t min, std::int32_t max);
std::int64_t ClampQuad(Quad value, std::int64_t min, std::int64_t max);
float ClampQuad(Quad value, float min, float max);
template <class Min, class Max>
requires(!std::same_as<Min, Max>)
auto ClampQuad(Quad value, Min min, Max max) // accepts plain numbers as limits
{
    using Limit = std::common_type_t<Min, Max>;
    return ClampQuad(value, Limit(min), Limit(max));
}
inline std::int32_t QuadSort(Quad a, Quad b) // for ascending order: -1, 0 or 1
{
    return a < b ? -1 : a == b ? 0 : 1;
}
constexpr std::int32_t DoubleSort(double a, double b)
{
    return a < b ? -1 : a == b ? 0 : 1;
}

constexpr std::int32_t NumBitsRequiredToStoreInt(std::int32_t value)
{
    return std::bit_width(static_cast<std::uint32_t>(value));
}
constexpr std::int32_t MaxStorableIntValue(std::int32_t numBits)
{
    return static_cast<std::int32_t>((1u << (numBits & 31)) - 1);
}

constexpr std::int32_t MaxValueThatFitsWithinProvidedValuesBits(std::int32_t value)
{
    return MaxStorableIntValue(NumBitsRequiredToStoreInt(value));
}

// --- Points and directions

constexpr float Cross(base::Vector2 a, base::Vector2 b)
{
    return a.x * b.y - a.y * b.x;
}
// The component of a in the direction of b.
constexpr base::Vector2 Project(base::Vector2 a, base::Vector2 b)
{
    return b * (Dot(a, b) / b.SquareLength());
}
constexpr base::Vector2 Perpendicular(base::Vector2 v)
{
    return {-v.y, v.x};
}
// The nearest point on the line through both ends; with clamping, on the segment between them.
base::Vector2 ProjectOnSegment(
    base::Vector2 point, base::Vector2 start, base::Vector2 end, bool clampProjectionToSegment = true);
float DistanceToLine(base::Vector2 start, base::Vector2 end, base::Vector2 point, bool clampToSegment = false);
bool IsPointInCircle(base::Vector2 point, base::Vector2 center, float radius);
bool IsRectInCircle(const base::Rect& rect, base::Vector2 center, float radius);
base::Vector2 AngleToVector2(float angleInRads); // 0 is the y direction; grows towards x
base::Vector2 RotatePoint(base::Vector2 point, float radians);
// The direction after scaling by different factors.
double ScaleAngleRadians(double radians, double scaleX, double scaleY);
double ScaleAngle(double degrees, double scaleX, double scaleY);
float Heading(base::Vector2 direction); // in degrees: 0 along y, 90 along x
float NormalizeAngle(float degrees); // from 0 to below 360
float NormalizeAngleDelta(float degrees); // from above -180 to 180
constexpr base::Vector2 Bezier(base::Vector2 p0, base::Vector2 p1, base::Vector2 p2, float t)
{
    return p0 * ((1 - t) * (1 - t)) + p1 * (2 * (1 - t) * t) + p2 * (t * t);
}

// --- Rectangles

base::Vector2 LerpRect(const base::Rect& rect, base::Vector2 t); // t is clamped
base::Vector2 LerpUVRect(const base::Rect& rect, base::Vector2 t); // for texture coordinates, whose v axis is reversed
base::Rect MergeRect(const base::Rect& a, const base::Rect& b); // ignores empty rectangles
constexpr base::Rect GrowRect(const base::Rect& rect, float amount)
{
    return {rect.x - amount, rect.y - amount, rect.width + 2 * amount, rect.height + 2 * amount};
}
base::Rect ClipRect(const base::Rect& rect, const base::Rect& maxBounds); // has a negative size if they don't touch
base::Vector2 ClampToRect(base::Vector2 point, const base::Rect& maxBounds);
base::Rect ClampRect(
    const base::Rect& rect, const base::Rect& maxBounds); // moved inside, and reduced if it is too large
constexpr base::Rect ScaleRect(const base::Rect& rect, float scaleX, float scaleY)
{
    return {rect.x * scaleX, rect.y * scaleY, rect.width * scaleX, rect.height * scaleY};
}
base::Rect TransformRect(const base::Rect& rect, const base::Matrix& matrix); // bounding box of the transformed corners
// The largest scale that fits; limits of 0 are ignored.
float FindScaleToFit(float baseWidth, float baseHeight, float maxWidth, float maxHeight);

// --- Paths of points

// Rounds the corners with a curve from the middle of each segment to the middle of the next.
std::vector<base::Vector2> GetSmoothPath(
    std::span<const base::Vector2> controlPoints, std::int32_t smoothingSegments = 20);
// Reuses `outList`, for paths that change often.
void GetSmoothPath(std::vector<base::Vector2>& outList, std::span<const base::Vector2> controlPoints,
    std::int32_t smoothingSegments = 20);
float GetPathLength(std::span<const base::Vector2> path);
// By number of points, not by length. The last point is reached before t = 1, by one point's share.
base::Vector2 GetPositionAlongPath(std::span<const base::Vector2> path, float t);

}
