#pragma once

#include "game/battle/monsters/monster_death_animation_handler.h"
#include "game/battle/monsters/specials/bite_blood.h"
#include "game/visuals/movement/line_movement.h"

namespace game
{

// Runs away, to where Skrevorm, the area's static monster of that name, comes and swallows it. Without Skrevorm it just
// dies.
class MonsterDeathSkrevormEatsMonster : public MonsterDeathAnimationHandler
{
public:
    void Deactivate() override;

private:
    class Eater;

    void GoInternal() override;
    void RunTo(Vector2 target);
    void Arrived(); // one of both
    void BringToMouth();
    void Swallowed();

    Json bite; // details of its attack
    Ref<Eater> eater;
    std::int32_t arrived = 0;
    LineMovement runMovement{true};
    LineMovement bringToMouthMovement;
    BiteBlood blood;
};

}
