#pragma once

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

namespace game
{

// A helper whom Semparra calls: a figure of its own that attacks in her name, and leaves by itself.
class SemparraSummon : public Aftermath
{
public:
    struct Call {
        HeroAttackInstance& Attack;
        const Json& Data; // graphic, poses and attack
        Symbol SkinGraphic; // property of her skin that may replace the graphic
        Vector2 Place;
        Quad Damage; // of each of its attacks
    };
    explicit SemparraSummon(const Call&);
    virtual void Go() = 0;

protected:
    void Ended() override;
    void StandAt(Vector2);
    bool Strike(TargetsCallback aim, AttackCallback done = {}); // false: it couldn't begin, and `done` was told

    const Ref<FormationCharacter> figure;
    AttackDef* const attackDef; // her own copy; may be none

private:
    const Quad damage;
};

// Base of her ultimates. She plays a sequence and is done; those whom she has called go on without her.
class FormationCharacterAnimationSemparraSummons : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;

protected:
    void Deactivate(bool finished) override; // the summons leave if she was interrupted
    void Summon(SemparraSummon&);
    void Play(std::int32_t sequence); // last: the attack may be over afterwards
    const Json& Data() const;

private:
    std::vector<Weak<SemparraSummon>> summons;
};

}
