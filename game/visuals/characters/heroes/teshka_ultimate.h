#pragma once

#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

#include <deque>

namespace game
{

// Raises skeletons, who fight without her.
class FormationCharacterAnimationTeshkaUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
};

// The skeletons roam before the party, which stands still meanwhile. At regular intervals the next of them dashes at a
// monster.
class TeshkaSkeletons : public Aftermath
{
public:
    TeshkaSkeletons(HeroAttackInstance&, Quad damage);

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    class Skeleton;

    void BeginStrikes();
    void Hit(Skeleton&);

    const Quad damage; // of each strike
    const Ref<CharacterTarget> from;
    std::int32_t strikesLeft;
    float interval;
    float untilNext;
    std::vector<Ref<Skeleton>> skeletons;
    std::size_t called = 0; // to a strike
    std::deque<Ref<Skeleton>> waiting; // to strike, some of them repeatedly
};

}
