#pragma once

#include "base/callback.h"
#include "base/vector.h"

namespace engine
{

// Moves along straight lines from node to node by given distances.
class Path
{
public:
    // Called once when a movement goes beyond the last node, or when the path is cleared earlier.
    base::Callback<void()> OnComplete;
    bool Complete = false;

    void AddNode(base::Vector2 point);
    void AddNode(float x, float y) { AddNode({x, y}); }
    void MovePath(base::Vector2 offset);
    void Clear();
    bool HasPath() const { return !pathNodes.empty(); }
    void CallOnComplete() { OnComplete.CallOnce(); }
    void ResetPosition(); // back to the first node

    // Moves by a distance and returns the new position. Stopping exactly on the last node doesn't complete the path.
    base::Vector2 Move(float distance);
    // The position that Move would return.
    base::Vector2 GetPositionIn(float distance) const;

    // Completed share of the path, 0 to 1; NaN for a path without length.
    float PercentAlongPath() const;
    // Moves by a share of the whole path.
    void SetPercentAlongPath(float percent) { Move(PercentToDistance(percent)); }
    float PercentToDistance(float percent) const { return Length() * percent; }

private:
    struct Place {
        std::size_t index = 0; // index of the last node passed
        float beyond = 0; // distance from that node
    };

    float Length() const;
    base::Vector2 PositionAt(const Place& place) const;
    // Moves the place. Returns false if the path ended before the whole distance was covered.
    bool Advance(Place& place, float distance) const;

    std::vector<base::Vector2> pathNodes;
    Place walker;
};

}
