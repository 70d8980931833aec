#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"
#include "game/visuals/movement/leap_movement_dynamic_target.h"
#include "game/visuals/movement/orbit_movement.h"

namespace game
{

// The picture of a spore. It circles her, flies to a monster, and sits there.
class OmbriscaSpore : public engine::Drawable
{
public:
    static constexpr float FlightSpeed = 1000;
    static constexpr Vector2 AboveHer{0, -80};

    explicit OmbriscaSpore(std::int32_t graphic);
    void Follow(FormationCharacter* her); // each pass
    void FlyTo(MonsterTarget&);
    void Fade(); // then it leaves
    void Burst(float seconds);
    void Leave(); // removes it at once, without an animation

private:
    void Vanish(float seconds, Callback<void(float)> step, float from);

    Weak<FormationCharacter> her; // whom it circles
    OrbitMovement orbit;
    LeapMovementDynamicTarget flight;
    Ref<MonsterTarget> target; // none while it circles her
    bool hasArrived = false;
    engine::SimpleTween vanishing;
};

}
