#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/characters/heroes/single_hits.h"

namespace game
{

// Throws things over the field, from which fog rises. She attacks until it has gone.
class FormationCharacterAnimationTorvikaUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

private:
    void Throw();
};

// In the fog each monster is hurt once, the later the less, and misses more often.
class TorvikaFog : public Aftermath
{
public:
    TorvikaFog(HeroAttackInstance&, Vector2 start, Quad damage, Callback<void()> cleared);

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    class Thing;

    std::vector<std::int32_t> Graphics() const;
    void Rise();
    void Strike(double part);
    void Clear();

    const Quad damage;
    const float arrival; // seconds
    const float duration; // seconds
    float passed = 0; // seconds
    Callback<void()> cleared;
    std::vector<Ref<Thing>> things; // none in headless parties
    Ref<Effect> misses;
    bool hasRisen = false;
    bool bringsFog = false; // the weather hadn't
    Set<Ref<MonsterTarget>> struck;
    SingleHits hits;
};

}
