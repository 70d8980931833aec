#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A dead monster that stands where it fell: its body, a ghost above it, and a circle that shrinks at the end. Slow
// devices show less of it. Owned by her handler.
class MalvisseUndead : public base::Object
{
public:
    MalvisseUndead(Vector2 place, float seconds) : Place(place), secondsLeft(seconds) { }
    void Show(engine::Drawable& layer, const MonsterDef&, float radius);
    void Hide();
    void Scroll(float by);
    void Update(float elapsed);
    bool IsOver() const { return secondsLeft <= 0; }

    Vector2 Place;
    float UntilStroke = 0; // seconds

private:
    void UpdateGhost();
    void Collapse(engine::Drawable&, float part) const;

    float secondsLeft;
    std::int32_t attack = 0, fall = 0; // sequences
    float circleRadius = 0;
    Ref<engine::Drawable> body, ghost, circle; // each may be none
};

}
