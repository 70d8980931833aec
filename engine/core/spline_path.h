#pragma once

#include "base/vector.h"

namespace engine
{

// A smooth curve that begins at the first control point, ends at the last and is drawn toward those between: it passes
// through the middles between them. It needs three. What it is sampled into is made anew when it is first read after a
// change. For things that fly: build it once, then ask for a position in every pass.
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
    bool Remove(base::Vector2 point); // the first equal one
    void Clear();
    auto begin() const { return controlPoints.begin(); }
    auto end() const { return controlPoints.end(); }

    // --- The curve

    const std::vector<base::Vector2>& Path();
    const std::vector<float>& PathSegmentLengths();
    float PathLength();

    // Where a part of the way from 0 to 1 leads; (0, 0) without a curve. The fast one takes all samples for equally
    // far apart, the accurate one goes by length.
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
