/*
 * Maps the names of animation roles to sequence numbers. A single table of roles, each with a
 * pointer to its member, serves lookup, reading, setting and copying, so these can't disagree
 * about which roles exist. Some roles also have an optional override that hides the plain number
 * while it is set.
 */
#include "game/defs/heroes/animation_sequences_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

// Ties a role's name to the members that hold its number, without belonging to one definition: Get
// and Set are given the definition to work on.
struct AnimationSequencesDef::Role {
    using Def = AnimationSequencesDef;

    Symbol name;
    std::int32_t Def::* value;
    // Null for a role that can't be overridden.
    std::optional<std::int32_t> Def::* instead = nullptr;

    std::int32_t Get(const Def& def) const { return instead ? (def.*instead).value_or(def.*value) : def.*value; }
    void Set(Def& def, std::int32_t to) const
    {
        // The override has to go as well, or Get would go on returning it instead of the new
        // number.
        def.*value = to;
        if (instead)
            (def.*instead).reset();
    }
};

// A new role needs a row here, or it can be neither found by name nor read nor copied.
std::span<const AnimationSequencesDef::Role> AnimationSequencesDef::Roles()
{
    using Def = AnimationSequencesDef;
    static const Role roles[] = {
        {"idle"_sym, &Def::idle, &Def::OverrideIdle},
        {"walk"_sym, &Def::walk, &Def::OverrideWalk},
        {"charge"_sym, &Def::charge},
        {"attack"_sym, &Def::attack},
        {"attack_b"_sym, &Def::attackB},
        {"attack_c"_sym, &Def::attackC},
        {"attack_d"_sym, &Def::attackD},
        {"attack_e"_sym, &Def::attackE},
        {"ultimate"_sym, &Def::ultimate, &Def::OverrideUltimate},
        {"gethit"_sym, &Def::getHit, &Def::OverrideGetHit},
        {"evade"_sym, &Def::evade},
        {"koed"_sym, &Def::kOed},
        {"run"_sym, &Def::run},
        {"shoot"_sym, &Def::shoot},
        {"shoot_b"_sym, &Def::shootB},
        {"shoot_c"_sym, &Def::shootC},
        {"ultimate_shoot"_sym, &Def::ultimateShoot},
        {"special"_sym, &Def::special},
    };
    return roles;
}

// The shooting roles start with the numbers of the matching attacks, and ultimateShoot with that
// of the ultimate. Evade and special have no parameter here.
AnimationSequencesDef::AnimationSequencesDef(std::int32_t idle, std::int32_t walk, std::int32_t charge,
    std::int32_t attack, std::int32_t ultimate, std::int32_t getHit, std::int32_t kOed, std::int32_t run,
    std::int32_t attackB, std::int32_t attackC, std::int32_t attackD, std::int32_t attackE)
    : idle(idle),
      walk(walk),
      charge(charge),
      attack(attack),
      attackB(attackB),
      attackC(attackC),
      attackD(attackD),
      attackE(attackE),
      ultimate(ultimate),
      getHit(getHit),
      kOed(kOed),
      run(run),
      shoot(attack),
      shootB(attackB),
      shootC(attackC),
      ultimateShoot(ultimate)
{
}

// Gives -1 for an unknown role; an override comes before the plain number.
std::int32_t AnimationSequencesDef::GetAnimation(Symbol role) const
{
    const auto found = std::ranges::find(Roles(), role, &Role::name);
    return found == Roles().end() ? -1 : found->Get(*this);
}

// An unknown role is ignored without a sign to the caller.
void AnimationSequencesDef::SetAnimation(Symbol role, std::int32_t to)
{
    const auto found = std::ranges::find(Roles(), role, &Role::name);
    if (found != Roles().end())
        found->Set(*this, to);
}

// Roles without a key keep their number and their override. Those with one lose the override, as
// Set clears it.
void AnimationSequencesDef::ReadData(const Json& sequences)
{
    for (const Role& role : Roles())
        if (sequences.Has(role.name))
            role.Set(*this, SafeRead::Int(sequences, role.name));
}

// Several roles share a sequence: idle and charge use 0, walk and run 1, attack, ultimate and
// shoot 2. The roles attack_d, attack_e, evade, shoot_c, ultimate_shoot and special are given no
// number here.
void AnimationSequencesDef::SetAsMonsterDefaults()
{
    SetIdle(0);
    SetWalk(1);
    SetCharge(0);
    SetAttack(2);
    SetAttackB(5);
    SetAttackC(6);
    SetUltimate(2);
    SetGetHit(3);
    SetKOed(4);
    SetRun(1);
    SetShoot(2);
    SetShootB(5);
}

// Covers the whole table and so clears the overrides too.
void AnimationSequencesDef::SetAllToSingleSequence(std::int32_t to)
{
    for (const Role& role : Roles())
        role.Set(*this, to);
}

// Copies what is in effect, not how it came about: an idle of 0 with an override of 7 arrives as a
// plain 7 without an override.
void AnimationSequencesDef::CopyFromTo(const AnimationSequencesDef& from, AnimationSequencesDef& to)
{
    for (const Role& role : Roles())
        role.Set(to, role.Get(from));
}

}
