#pragma once

#include "game/battle/area_types.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Tekvar only calls the tikkors. They march by themselves.
class FormationCharacterAnimationTekvarUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
};

// Many tikkors cross the battlefield from the left, one after the other. Each strikes every monster on its way once and
// pushes it back.
class TikkorMarch : public Aftermath
{
public:
    TikkorMarch(HeroAttackInstance&, Quad damage); // of all together

protected:
    void Update(float elapsed) override;

private:
    struct Tikkor;

    void Send();
    void Walk(Tikkor&, float elapsed);
    MonsterList MonstersOnWay(Vector2 from, Vector2 to) const;
    void Strike(Monster&);
    void Show(Tikkor&);

    const Json data;
    const std::int32_t count;
    const Quad damage; // of each
    std::int32_t sent = 0;
    float passed = 0;
    std::vector<Ref<Tikkor>> tikkors; // on their way
};

}
