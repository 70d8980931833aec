#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A sparkle that runs around the edge of a rectangle and leaves a trail. Nothing in the game makes one yet.
class BoxSparkle : public engine::Drawable
{
public:
    BoxSparkle(std::string_view graphicName, const Rect&); // of the rectangle, only its size counts
    void SetRect(const Rect&);
    void Start();
    void Stop();
    void Update(float elapsed);
    bool Active() const { return active; }

private:
    Vector2 size;
    std::vector<Ref<engine::Drawable>> trail;
    std::size_t next = 0; // of the trail
    Vector2 head;
    Vector2 direction{1, 0};
    float timeToNext = 0;
    bool active = false;
};

}
