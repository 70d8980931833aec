/*
 * Evaluates and follows cubic curves, and converts numbers, bytes and colours. The curve functions
 * build on one another: FollowCurve walks a chain segment by segment with FollowSingleCurve, which
 * measures length by sampling SplineEvaluate. Distances are therefore sums of short straight
 * lines, not exact arc lengths.
 */
#include "engine/core/util/tanks_utils.h"

#include "base/codec.h"
#include "base/text.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"

namespace engine::TanksUtils
{

VectorD SplineEvaluate(
    VectorD p1, VectorD p2, VectorD p3, VectorD p4, double t, std::optional<VectorD> m1, std::optional<VectorD> m2)
{
    const double t2 = t * t, t3 = t2 * t;
    // Without given directions, half the vector between the neighbouring points is used, which
    // lets adjacent segments join smoothly. At t = 0 only p2 has a weight other than 0, at t = 1
    // only p3.
    return p2 * (2 * t3 - 3 * t2 + 1) + m1.value_or((p3 - p1) * 0.5) * (t3 - 2 * t2 + t) + p3 * (3 * t2 - 2 * t3)
        + m2.value_or((p4 - p2) * 0.5) * (t3 - t2);
}

VectorD SplineEvaluateDeriv(
    VectorD p1, VectorD p2, VectorD p3, VectorD p4, double t, std::optional<VectorD> m1, std::optional<VectorD> m2)
{
    const double t2 = t * t;
    // This is the derivative by t of the sum in SplineEvaluate, so its length varies; normalize it
    // where only the direction matters.
    return p2 * (6 * t2 - 6 * t) + m1.value_or((p3 - p1) * 0.5) * (3 * t2 - 4 * t + 1) + p3 * (6 * t - 6 * t2)
        + m2.value_or((p4 - p2) * 0.5) * (3 * t2 - 2 * t);
}

void GetCatmullRom(VectorD p1, VectorD p2, VectorD p3, VectorD p4, std::vector<VectorD>& points, std::int32_t pieces,
    std::vector<VectorD>* normals)
{
    // Starting at 1 keeps the shared point from being added twice when segments are chained. Four
    // pieces give t = 0.25, 0.5, 0.75 and 1.
    for (std::int32_t i = 1; i <= pieces; ++i) {
        const double t = 1.0 / pieces * i;
        points.push_back(SplineEvaluate(p1, p2, p3, p4, t));
        if (normals)
            normals->push_back(SplineEvaluateDeriv(p1, p2, p3, p4, t).Normalized().PerpLeft());
    }
}

Followed FollowSingleCurve(std::optional<double> start, bool forward, VectorD p1, VectorD p2, VectorD p3, VectorD p4,
    double distance, double step)
{
    assert(step > 0);
    double t = start.value_or(forward ? 0 : 1), length = 0;
    VectorD previous = SplineEvaluate(p1, p2, p3, p4, t);
    while (true) {
        // Clamping makes the last step land exactly on 0 or 1, which the comparison that ends the
        // loop relies on.
        t = std::clamp(forward ? t + step : t - step, 0.0, 1.0);
        const VectorD point = SplineEvaluate(p1, p2, p3, p4, t);
        length += (point - previous).Length();
        // The result is the first sample beyond the distance, so it can overshoot by up to one
        // step.
        if (length > distance)
            return {t, length};
        if (t == (forward ? 1 : 0))
            return {{}, length};
        previous = point;
    }
}

std::optional<CurvePoint> FollowCurve(std::span<const VectorD> points, std::int32_t segment, double offset)
{
    if (points.size() < 4)
        return {};
    // Each segment needs four points in a row: six points give segments 0 to 2.
    const auto lastSegment = static_cast<std::int32_t>(points.size()) - 4;
    const auto at = [&](std::int32_t s, double t) {
        const VectorD* p = &points[s];
        return CurvePoint{SplineEvaluate(p[0], p[1], p[2], p[3], t), SplineEvaluateDeriv(p[0], p[1], p[2], p[3], t)};
    };
    const bool forward = offset >= 0;
    double left = std::abs(offset);
    std::optional<double> start = 0.5;
    for (; segment >= 0 && segment <= lastSegment; segment += forward ? 1 : -1) {
        // Following a distance of 0 would still move one step away from the middle.
        if (offset == 0)
            return at(segment, 0.5);
        const VectorD* p = &points[segment];
        const Followed followed = FollowSingleCurve(start, forward, p[0], p[1], p[2], p[3], left);
        if (followed.parameter)
            return at(segment, *followed.parameter);
        // Later segments are entered at their near end, so only the first uses 0.5. If 4 of 10
        // units fit in its half, 6 are left for the next.
        left -= followed.length;
        start.reset();
    }
    // This also catches a segment that was out of range from the start.
    return segment < 0 ? at(0, 0) : at(lastSegment, 1);
}

std::optional<std::pair<double, double>> SolveQuad(double a, double b, double c)
{
    const double discriminant = b * b - 4 * a * c;
    if (discriminant < 0)
        return {};
    const double root = std::sqrt(discriminant);
    // For x² - 3x + 2 the root is 1 and the solutions are 2 and 1. A discriminant of 0 gives the
    // same solution twice.
    return std::pair((root - b) / (2 * a), (-b - root) / (2 * a));
}

double Round(double value)
{
    const double down = std::floor(value);
    // Halves go up for negative numbers too: -2.5 becomes -2, where std::round gives -3.
    return value - down < 0.5 ? down : down + 1;
}

std::string HexFromBytes(std::span<const std::uint8_t> bytes)
{
    return base::ToUpper(base::ToHex(bytes));
}

std::string DtoH(double value)
{
    std::uint8_t bytes[sizeof value];
    // The bytes are copied in memory order, so on a little-endian machine 1.0 becomes
    // 000000000000F03F.
    std::memcpy(bytes, &value, sizeof value);
    return HexFromBytes(bytes);
}

base::Color ColorFromHex(std::uint32_t argb)
{
    // The highest byte is the opacity: 0x80 gives 128 / 255, about 0.5.
    return base::Color::FromHex(argb, static_cast<float>(argb >> 24) / 255);
}

std::optional<std::string> LoadOrStreamBytes(std::string_view path)
{
    // A file in the folder takes precedence over packaged text with the same path.
    if (auto streamed = platform::ReadFile(base::Concat(platform::Resources::Root(), "/StreamingAssets/", path)))
        return streamed;
    return platform::Resources::ReadText(path);
}

}
