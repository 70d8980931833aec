#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/timer_group.h"
#include "engine/core/tween_group.h"
#include "engine/display/forward.h"
#include "game/battle/monsters/specials/monster_special_ability_handler.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Base of monsters that keep a row of tentacles before themselves. Tentacles are monsters that rise from the ground;
// new ones come while their master lives.
class MonsterSpecialAbilityTentacles : public MonsterSpecialAbilityHandler
{
public:
    void Activate(const Json& details) override;
    void Deactivate() override;

protected:
    using Places = std::array<Vector2, 5>; // from the play area's right edge

    MonsterSpecialAbilityTentacles(const Places&, std::int32_t mostToRefill);

    virtual std::int32_t RandomTentacleID() const = 0;
    virtual void TentacleGone() { }
    void SpawnNewTentacle(std::int32_t monsterID, bool checkCount);
    void CheckCount();

    std::vector<std::int32_t> firstTentacles;
    float offsetY = 0;

private:
    struct Spot {
        Vector2 BasePos;
        Weak<Monster> Tentacle;
    };
    void SpawnNewTentacleInternal(std::int32_t monsterID);
    Vector2 ChoosePlace(const Spot&) const;
    void Rise(Monster&);
    void HasRisen(engine::Drawable& graphic);
    void MonsterDeactivated(Monster&);
    std::int32_t SpawnedTentacles() const;

    std::array<Spot, 5> spots;
    const std::int32_t mostToRefill;
    bool active = false;
    engine::TimerGroup spawnDelays;
    engine::SimpleTimer spawnTimer;
    engine::TweenGroup spawnTweens;
};

// More tentacles wave in the background. Once four stand, no new ones come.
class MonsterSpecialAbilityKraken : public MonsterSpecialAbilityTentacles
{
public:
    MonsterSpecialAbilityKraken();
    void Activate(const Json& details) override;
    void Deactivate() override;

protected:
    std::int32_t RandomTentacleID() const override;

private:
    void AddBackgroundTentacles();
    void RemoveBackgroundTentacle(engine::Drawable&);

    std::vector<Ref<engine::Drawable>> bgTentacles;
};

// Each tentacle that goes away is replaced.
class MonsterSpecialAbilityVaskhorran : public MonsterSpecialAbilityTentacles
{
public:
    MonsterSpecialAbilityVaskhorran();
    void Activate(const Json& details) override;

protected:
    std::int32_t RandomTentacleID() const override { return spawnedMonsterID; }
    void TentacleGone() override { CheckCount(); }

private:
    std::int32_t spawnedMonsterID = 718;
};

}
