#pragma once

#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Sends a column of blades before the monsters.
class FormationCharacterAnimationQuivanUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void SendBlades();
};

// On their way the blades strike each monster once. Then they stand, and strike monsters that move into one of them.
class BladeBarrier : public Aftermath
{
public:
    BladeBarrier(HeroAttackInstance&, Vector2 start, Quad damage, float seconds, std::int32_t graphic);

protected:
    void Update(float elapsed) override;

private:
    struct Blade {
        Vector2 end;
        float flight; // seconds
        float phase; // of its wave
        Vector2 place;
        Ref<engine::Drawable> node; // none in headless parties
    };

    void Fly(Blade&);
    void Stand();
    void MonsterMoved(ActiveCampaignData&, Monster&);
    void Strike(Monster&);

    const Vector2 start;
    const Quad damage; // of each stroke
    const float seconds; // until they shrink
    float passed = 0;
    std::vector<Blade> blades;
    bool stands = false;
    Set<Weak<Monster>> struck; // on the way; then: those in a blade
};

}
