#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Sends a spirit for every monster.
class FormationCharacterAnimationMurrabuUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
};

// The spirits leave one after the other and fly from the left end of the field to the right one. Each picks up its
// monster on the way, carries it to the right and drops it, which hurts.
class MurrabuSpirits : public Aftermath
{
public:
    MurrabuSpirits(HeroAttackInstance&, Quad damage);

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    enum class Stage { Approaches, Carries, Drops, FliesOn };
    struct Spirit {
        Weak<Monster> monster;
        Vector2 start;
        Vector2 end;
        float carry; // how far
        float passed = 0; // seconds
        Stage stage = Stage::Approaches;
        Vector2 pickup; // where the monster is or was picked up
        float depth = 0; // of that place
        Ref<engine::Drawable> node; // none in headless parties
    };

    void Launch(Monster&);
    void Fly(Spirit&, float elapsed);
    void Carry(Spirit&, Vector2 at);
    void Drop(Spirit&);
    void ShowAt(const Spirit&, Vector2 at) const;

    const Quad damage;
    std::vector<Weak<Monster>> waiting; // the next one last
    float untilNext = 0; // seconds
    std::int32_t launched = 0;
    std::vector<Spirit> flying;
};

}
