#pragma once

#include "game/names.h"

namespace game
{

// A curve that swings out to one side before it finds its end.
class SwingingPath
{
public:
    // Drawn to a point so far from its start, which lies beside the start or partly behind it.
    void Begin(Vector2 start, Vector2 end, float swing, bool toEitherSide);
    void Move(Vector2 start, Vector2 end); // moves both ends without another swing
    const std::vector<Vector2>& Points() const { return points; }
    float FirstLength() const { return firstLength; }

private:
    Vector2 drawnTo;
    std::vector<Vector2> points;
    float firstLength = 0;
};

}
