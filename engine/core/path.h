#pragma once

#include "base/callback.h"
#include "base/vector.h"

namespace engine
{

// Walks along straight lines from node to node, a distance at a time.
class Path
{
public:
    // Called once when the walker is asked to go beyond the last node, or when the path is cleared before that.
    base::Callback<void()> OnComplete;
    bool Complete = false;

    void AddNode(base::Vector2 point);
    void AddNode(float x, float y) { AddNode({x, y}); }
    void MovePath(base::Vector2 offset);
    void Clear();
    bool HasPath() const { return !pathNodes.empty(); }
    void CallOnComplete() { OnComplete.CallOnce(); }
    void ResetPosition(); // back to the first node

    // Goes on by a distance and tells where that is. A walk that ends exactly on the last node isn't complete yet.
    base::Vector2 Move(float distance);
    // Where Move would lead, without going.
    base::Vector2 GetPositionIn(float distance) const;

    // How much of the way is behind the walker, from 0 to 1; NaN when there is none.
    float PercentAlongPath() const;
    // Goes on by a part of the whole way.
    void SetPercentAlongPath(float percent) { Move(PercentToDistance(percent)); }
    float PercentToDistance(float percent) const { return Length() * percent; }

private:
    struct Place {
        std::size_t index = 0; // of the node that was passed last
        float beyond = 0; // how far behind it
    };

    float Length() const;
    base::Vector2 PositionAt(const Place& place) const;
    // Moves the place on. False when it was at the last node already with some way left to go.
    bool Advance(Place& place, float distance) const;

    std::vector<base::Vector2> pathNodes;
    Place walker;
};

}
