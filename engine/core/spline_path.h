#pragma once

#include "base/vector.h"

namespace engine
{

// A smooth curve from the first to the last control point. It is pulled towards the points between them and passes
// through the middles of the lines that join these. Needs at least three points. The curve is sampled on first use
// after a change: build it once, then read positions in every pass.
class SplinePath
{
public:
    explicit SplinePath(std::int32_t numSubSegments = 20);

    // --- The control points

    std::size_t Count() const { return controlPoints.size(); }
    base::Vector2 operator[](std::size_t index) const { return controlPoints[index]; }
    void Set(std::size_t index, base::Vector2 point);
    void Add(base::Vector2 point) { Insert(controlPoints.size(), point); }
    void Add(float x, float y) { Add({x, y}); }
    void Insert(std::size_t index, base::Vector2 point);
    void RemoveAt(std::size_t index);
    bool Remove(base::Vector2 point); // removes the first equal point
    void Clear();
    auto begin() const { return controlPoints.begin(); }
    auto end() const { return controlPoints.end(); }

    // --- The curve

    const std::vector<base::Vector2>& Path();
    const std::vector<float>& PathSegmentLengths();
    float PathLength();

    // Position at a share of the path from 0 to 1; (0, 0) without a curve. _Fast assumes equal distances between
    // samples, the accurate version uses their lengths.
    base::Vector2 GetPositionAlongPath_Fast(float t);
    base::Vector2 GetPositionAlongPath_Accurate(float t);

private:
    void RecalculatePathIfDirty();
    void RecalculateSegmentLengthsIfDirty();

    std::int32_t numSubSegments;
    std::vector<base::Vector2> controlPoints;
    std::vector<base::Vector2> path;
    std::vector<float> pathSegmentLengths;
    float pathLength = 0;
    bool pathIsDirty = true;
    bool segmentLengthsIsDirty = true;
};

}
