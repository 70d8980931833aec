#pragma once

#include "engine/core/count_waiter.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Throws something that becomes a cloud of mirrors where it lands.
class FormationCharacterAnimationZerevosUltimate : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationZerevosUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void Throw();

    engine::CountWaiter figureAndFlight;
};

// Mirrors that turn round a place for a while. In regular strokes it hurts all monsters between them.
class MirrorCloud : public Aftermath
{
public:
    struct Strokes {
        float Radius;
        float Seconds;
        std::int32_t Count;
        Quad Damage; // of each stroke
    };
    MirrorCloud(HeroAttackInstance&, Vector2 center, const Strokes&);

protected:
    void Update(float elapsed) override;

private:
    struct Mirror : engine::Drawable {
        Mirror(Vector2 offset);
        void Turn(Vector2 center, float part, float grown);

        const Vector2 offset; // at the beginning
        const Vector2 scale;
        const float spin; // turns
    };

    void AddMirrors();
    void Strike(std::int32_t strokes);

    const Vector2 center;
    const Strokes strokes;
    float passed = 0; // seconds
    std::int32_t struck = 0;
    std::vector<Ref<Mirror>> mirrors;
};

}
