/*
 * Walks along a chain of nodes by distance, keeping its place as the last node passed and the
 * distance beyond it. Advance does the stepping for Move, which changes the walker and reports the
 * end, and for GetPositionIn, which works on a copy. It raises `beyond` only when another node
 * follows, and PositionAt relies on that.
 */
#include "engine/core/path.h"

namespace engine
{

using base::Vector2;

void Path::AddNode(Vector2 point)
{
    pathNodes.push_back(point);
    Complete = false;
}

void Path::MovePath(Vector2 offset)
{
    for (Vector2& node : pathNodes)
        node += offset;
}

void Path::Clear()
{
    if (HasPath() && !Complete)
        CallOnComplete();
    pathNodes.clear();
    ResetPosition();
}

void Path::ResetPosition()
{
    walker = {};
    Complete = false;
}

Vector2 Path::Move(float distance)
{
    if (Advance(walker, distance))
        return PositionAt(walker);
    // Saved before the callback, which may clear the path.
    const Vector2 end = PositionAt(walker);
    Complete = true;
    CallOnComplete(); // may begin another path, from where its owner is now
    return HasPath() ? PositionAt(walker) : end;
}

Vector2 Path::GetPositionIn(float distance) const
{
    Place place = walker;
    Advance(place, distance);
    return PositionAt(place);
}

bool Path::Advance(Place& place, float distance) const
{
    while (distance > 0) {
        if (place.index + 1 >= pathNodes.size())
            return false;
        const float left = Distance(pathNodes[place.index], pathNodes[place.index + 1]) - place.beyond;
        // Reaching a node exactly counts as passing it. With sections of 3 and 4, a move of 5 from
        // the start ends at index 1, beyond 2.
        if (distance < left) {
            place.beyond += distance;
            return true;
        }
        distance -= left;
        place = {place.index + 1, 0};
    }
    return true;
}

Vector2 Path::PositionAt(const Place& place) const
{
    if (pathNodes.empty())
        return {};
    const Vector2 node = pathNodes[place.index];
    // Also covers the last node, which has no next one to aim at.
    if (place.beyond == 0)
        return node;
    const Vector2 way = pathNodes[place.index + 1] - node;
    return node + way * (place.beyond / way.Length());
}

float Path::Length() const
{
    float length = 0;
    for (std::size_t i = 1; i < pathNodes.size(); ++i)
        length += Distance(pathNodes[i - 1], pathNodes[i]);
    return length;
}

float Path::PercentAlongPath() const
{
    float walked = walker.beyond;
    for (std::size_t i = 1; i <= walker.index && i < pathNodes.size(); ++i)
        walked += Distance(pathNodes[i - 1], pathNodes[i]);
    return walked / Length();
}

}
