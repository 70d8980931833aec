#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Lets vines grow before the formation.
class FormationCharacterAnimationZhelvannaUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

private:
    void LetVinesGrow();
};

// In regular strokes they hurt all monsters in them, which have an effect on them as long as they are there. Then they
// withdraw. The party doesn't walk on meanwhile.
class ZhelvannaVines : public Aftermath
{
public:
    struct Strokes {
        float Interval; // seconds; 0: none
        std::int32_t Count;
        Quad Damage; // of each
    };
    ZhelvannaVines(HeroAttackInstance&, Vector2 place, float seconds, const Strokes&, Ref<EffectDef> tangle);

protected:
    void Update(float elapsed) override;

private:
    Rect Covered() const;
    void Strike();
    void Withdraw();

    const Ref<engine::Drawable> node;
    const float seconds;
    const Strokes strokes;
    const Ref<EffectDef> tangle; // or none
    float passed = 0;
    std::int32_t struck = 0;
    bool withdrawing = false;
    Dictionary<Weak<Monster>, Ref<Effect>> tangled;
};

}
