#pragma once

#include "base/color.h"
#include "engine/core/util/vector_d.h"

#include <numbers>

// Cubic splines, and small functions for numbers and bytes. Nothing in the game uses them yet.
namespace engine::TanksUtils
{

struct CurvePoint {
    VectorD position;
    VectorD derivative;
};

// Position and direction on the curve from p2 to p3. p1 and p4 determine its shape, unless the directions at p2 and p3
// are given.
VectorD SplineEvaluate(VectorD p1, VectorD p2, VectorD p3, VectorD p4, double t, std::optional<VectorD> m1 = {},
    std::optional<VectorD> m2 = {});
VectorD SplineEvaluateDeriv(VectorD p1, VectorD p2, VectorD p3, VectorD p4, double t, std::optional<VectorD> m1 = {},
    std::optional<VectorD> m2 = {});

// Adds points at equal steps of the curve's parameter, without p2.
void GetCatmullRom(VectorD p1, VectorD p2, VectorD p3, VectorD p4, std::vector<VectorD>& points,
    std::int32_t pieces = 10, std::vector<VectorD>* normals = nullptr);

// Follows the curve for a distance from `start`, or from its beginning. Has no parameter if the curve is shorter than
// that.
struct Followed {
    std::optional<double> parameter;
    double length = 0; // distance covered
};
Followed FollowSingleCurve(std::optional<double> start, bool forward, VectorD p1, VectorD p2, VectorD p3, VectorD p4,
    double distance, double step = 0.01);

// Follows a chain of curves from the middle of a segment; segment s goes from point s + 1 to s + 2. Stops at the ends
// of the chain. Nothing if there are fewer than four points.
std::optional<CurvePoint> FollowCurve(std::span<const VectorD> points, std::int32_t segment, double offset);

// Both solutions of ax² + bx + c = 0; nothing without real solutions.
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
std::string DtoH(double value); // eight bytes, lowest first
base::Color ColorFromHex(std::uint32_t argb);

// Reads a file from the folder StreamingAssets beside the packaged files, or the packaged text with this name.
std::optional<std::string> LoadOrStreamBytes(std::string_view path);

}
