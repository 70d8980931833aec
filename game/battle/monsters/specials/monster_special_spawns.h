#pragma once

#include "game/battle/monsters/specials/monster_special_spawn_handler.h"
#include "game/names.h"

namespace game
{

// Appears at the front of the formation.
class MonsterSpecialSpawnAtFormation : public MonsterSpecialSpawnHandler
{
public:
    void Activate(const Json& details) override;
    void Deactivate() override { Finish(); }

protected:
    virtual float Place() const;
    void PlaySpecialSequence();
    void Finish();

    bool isActive = false;
};

// Appears some way in front of the formation.
class MonsterSpecialSpawnDirrask : public MonsterSpecialSpawnAtFormation
{
public:
    void Activate(const Json& details) override;

protected:
    float Place() const override;
};

}
