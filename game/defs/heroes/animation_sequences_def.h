/*
 * Holds, for one figure, the number of the graphic's sequence for each pose. Idle, walk, ultimate
 * and get-hit carry an optional override beside the plain value: their getters prefer it, and
 * their setters write the plain value and drop it. The other poses are plain numbers. A pose can
 * also be reached by its name through GetAnimation and SetAnimation.
 */
#pragma once

#include "game/names.h"

namespace game
{

// Which sequence of a figure's graphic shows which pose.
class AnimationSequencesDef : public base::Object
{
public:
    // The variants B to E default to 3 because `attack` does, but they don't follow it: with
    // attack = 8 alone, attackB still arrives as 3. Whoever moves the main attack must pass the
    // variants too.
    explicit AnimationSequencesDef(std::int32_t idle = 0, std::int32_t walk = 1, std::int32_t charge = 2,
        std::int32_t attack = 3, std::int32_t ultimate = 4, std::int32_t getHit = 5, std::int32_t kOed = 6,
        std::int32_t run = 7, std::int32_t attackB = 3, std::int32_t attackC = 3, std::int32_t attackD = 3,
        std::int32_t attackE = 3);

    // The override when one is set. Setting clears it.
    std::int32_t Idle() const { return OverrideIdle.value_or(idle); }
    void SetIdle(std::int32_t to) { Set(idle, OverrideIdle, to); }
    std::int32_t Walk() const { return OverrideWalk.value_or(walk); }
    void SetWalk(std::int32_t to) { Set(walk, OverrideWalk, to); }
    std::int32_t Ultimate() const { return OverrideUltimate.value_or(ultimate); }
    void SetUltimate(std::int32_t to) { Set(ultimate, OverrideUltimate, to); }
    std::int32_t GetHit() const { return OverrideGetHit.value_or(getHit); }
    void SetGetHit(std::int32_t to) { Set(getHit, OverrideGetHit, to); }
    // An override lies over the plain value without changing it. With idle 0 and OverrideIdle 9,
    // Idle() gives 9, and resetting the override brings back 0. An override of 0 or −1 still
    // counts as set.
    std::optional<std::int32_t> OverrideIdle;
    std::optional<std::int32_t> OverrideWalk;
    std::optional<std::int32_t> OverrideUltimate;
    std::optional<std::int32_t> OverrideGetHit;

    std::int32_t Charge() const { return charge; }
    void SetCharge(std::int32_t to) { charge = to; }
    std::int32_t Attack() const { return attack; }
    void SetAttack(std::int32_t to) { attack = to; }
    std::int32_t AttackB() const { return attackB; }
    void SetAttackB(std::int32_t to) { attackB = to; }
    std::int32_t AttackC() const { return attackC; }
    void SetAttackC(std::int32_t to) { attackC = to; }
    std::int32_t AttackD() const { return attackD; }
    void SetAttackD(std::int32_t to) { attackD = to; }
    std::int32_t AttackE() const { return attackE; }
    void SetAttackE(std::int32_t to) { attackE = to; }
    std::int32_t KOed() const { return kOed; }
    void SetKOed(std::int32_t to) { kOed = to; }
    std::int32_t Run() const { return run; }
    void SetRun(std::int32_t to) { run = to; }
    std::int32_t Shoot() const { return shoot; }
    void SetShoot(std::int32_t to) { shoot = to; }
    std::int32_t ShootB() const { return shootB; }
    void SetShootB(std::int32_t to) { shootB = to; }
    std::int32_t ShootC() const { return shootC; }
    void SetShootC(std::int32_t to) { shootC = to; }
    std::int32_t UltimateShoot() const { return ultimateShoot; }
    void SetUltimateShoot(std::int32_t to) { ultimateShoot = to; }
    std::int32_t Special() const { return special; }
    void SetSpecial(std::int32_t to) { special = to; }
    std::int32_t Evade() const { return evade; } // −1: none
    void SetEvade(std::int32_t to) { evade = to; }

    std::int32_t GetAnimation(Symbol role) const; // "attack_b"; −1 for an unknown name
    void SetAnimation(Symbol role, std::int32_t to); // unknown names do nothing
    void ReadData(const Json& sequences); // roles not named stay
    void SetAsMonsterDefaults();
    void SetAllToSingleSequence(std::int32_t to);
    // Overridden values of `from` become plain values of `to`.
    static void CopyFromTo(const AnimationSequencesDef& from, AnimationSequencesDef& to);

private:
    struct Role;
    static std::span<const Role> Roles();
    // Both steps are needed: the getters prefer the override, so a new value would stay hidden
    // behind one that was left in place.
    static void Set(std::int32_t& value, std::optional<std::int32_t>& instead, std::int32_t to)
    {
        value = to;
        instead.reset();
    }

    std::int32_t idle;
    std::int32_t walk;
    std::int32_t charge;
    std::int32_t attack;
    std::int32_t attackB;
    std::int32_t attackC;
    std::int32_t attackD;
    std::int32_t attackE;
    std::int32_t ultimate;
    std::int32_t getHit;
    // No constructor parameter covers this pose, so a figure starts without one until it is set.
    std::int32_t evade = -1;
    std::int32_t kOed;
    std::int32_t run;
    std::int32_t shoot;
    std::int32_t shootB;
    std::int32_t shootC;
    std::int32_t ultimateShoot;
    std::int32_t special = 0;
};

}
