#pragma once

#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/characters/heroes/acid_pool.h"

namespace game
{

// Voddek calls ghouls, who go on when he has finished.
class FormationCharacterAnimationVoddekUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    bool IdlesWhenStopped() const override { return true; }
};

// Come one after the other, walk to a monster, burst beside it, and become pools of acid.
class VoddekGhouls : public Aftermath
{
public:
    VoddekGhouls(HeroAttackInstance&, MonsterTarget* first, Quad damage);

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    struct Ghoul : base::Object {
        Vector2 place;
        std::optional<float> untilBurst; // none while it walks
        Ref<engine::Drawable> node; // none in headless parties
    };

    void Summon();
    void Walk(Ghoul&, float elapsed) const;
    void Swell(Ghoul&) const;
    void Burst(Ghoul&);

    const Json data; // of the attack
    Ref<MonsterTarget> target; // or none
    const Quad damage;
    std::int32_t left; // to come
    float untilNext = 0;
    std::vector<Ref<Ghoul>> ghouls;
};

class AcidGhoulPool : public AcidPool
{
public:
    AcidGhoulPool(HeroAttackInstance&, Vector2 center, const Acid&, Vector2 size, engine::Drawable* ghoul);

protected:
    Vector2 PlaceOf(const Monster&) const override;
    void Bubble(float elapsed) override;
};

}
