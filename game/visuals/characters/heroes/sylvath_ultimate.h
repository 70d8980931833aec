#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

class SylvathSwarm;

// Sends out a swarm. There is one at a time.
class FormationCharacterAnimationSylvathUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void Shoot();

    Weak<SylvathSwarm> swarm;
};

// Flies to a zone before the party and stays there. In regular strokes it hurts all monsters in it.
class SylvathSwarm : public Aftermath
{
public:
    struct Strokes {
        Rect Zone;
        std::int32_t Count;
        Quad Damage; // of each
    };
    SylvathSwarm(HeroAttackInstance&, Vector2 start, const Strokes&, std::span<const std::int32_t> graphics);

protected:
    void Update(float elapsed) override;

private:
    struct Creature : engine::Drawable {
        Creature(std::int32_t graphic, Vector2 start, Vector2 end);
        void Fly(float passed);
        void Roam(float elapsed, const Rect& zone);

        const Vector2 start;
        Vector2 goal;
        const float flight; // seconds
    };

    void Strike();

    const Strokes strokes;
    const float arrival; // seconds, of the last one
    float passed = 0;
    std::int32_t struck = 0;
    std::vector<Ref<Creature>> creatures;
};

}
