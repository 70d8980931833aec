#pragma once

#include "engine/core/count_waiter.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Throws several shards, each with a damage and a stun of its own.
class FormationCharacterAnimationTolvekBase : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationTolvekBase(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void ThrowShards();
    void Throw(const Json& shard, const Ref<TargetInfo>&);

    engine::CountWaiter running; // the figure and its shards
};

}
