#pragma once

#include "base/color.h"
#include "engine/core/util/vector_d.h"

#include <numbers>

// Cubic curves through points, and small tools for numbers and bytes.
namespace engine::TanksUtils
{

struct CurvePoint {
    VectorD position;
    VectorD derivative;
};

// A point of the curve from p2 to p3, and the direction there. The curve comes from p1 and goes on to p4, unless its
// directions at p2 and p3 are given.
VectorD SplineEvaluate(VectorD p1, VectorD p2, VectorD p3, VectorD p4, double t, std::optional<VectorD> m1 = {},
    std::optional<VectorD> m2 = {});
VectorD SplineEvaluateDeriv(VectorD p1, VectorD p2, VectorD p3, VectorD p4, double t, std::optional<VectorD> m1 = {},
    std::optional<VectorD> m2 = {});

// Adds the ends of equal pieces of that curve; p2 itself is left out.
void GetCatmullRom(VectorD p1, VectorD p2, VectorD p3, VectorD p4, std::vector<VectorD>& points,
    std::int32_t pieces = 10, std::vector<VectorD>* normals = nullptr);

// Follows it from `start` (its near end if none is given) over a distance. Where that is longer than the curve, there
// is no parameter.
struct Followed {
    std::optional<double> parameter;
    double length = 0; // that was walked
};
Followed FollowSingleCurve(std::optional<double> start, bool forward, VectorD p1, VectorD p2, VectorD p3, VectorD p4,
    double distance, double step = 0.01);

// Goes from the middle of a segment along the whole chain of points; segment s runs from point s + 1 to s + 2. What
// would lead beyond an end of the chain stops there. None for less than four points.
std::optional<CurvePoint> FollowCurve(std::span<const VectorD> points, std::int32_t segment, double offset);

// Both solutions of ax² + bx + c = 0; none when there is no real one.
std::optional<std::pair<double, double>> SolveQuad(double a, double b, double c);

constexpr double R2D(double radians)
{
    return radians * 180 / std::numbers::pi;
}
constexpr double D2R(double degrees)
{
    return degrees * std::numbers::pi / 180;
}
double Round(double value); // halves up

std::string HexFromBytes(std::span<const std::uint8_t> bytes);
std::string DtoH(double value); // its eight bytes, the lowest first
base::Color ColorFromHex(std::uint32_t argb);

// A file under the folder StreamingAssets beside the packaged resources, or the packaged text of that name.
std::optional<std::string> LoadOrStreamBytes(std::string_view path);

}
