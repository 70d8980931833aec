#pragma once

#include "game/names.h"

namespace game
{

// Which sequence of a figure's graphic shows which pose.
class AnimationSequencesDef : public base::Object
{
public:
    explicit AnimationSequencesDef(std::int32_t idle = 0, std::int32_t walk = 1, std::int32_t charge = 2,
        std::int32_t attack = 3, std::int32_t ultimate = 4, std::int32_t getHit = 5, std::int32_t kOed = 6,
        std::int32_t run = 7, std::int32_t attackB = 3, std::int32_t attackC = 3, std::int32_t attackD = 3,
        std::int32_t attackE = 3);
    std::int32_t Idle() const;
    void SetIdle(std::int32_t to);
    std::int32_t Walk() const;
    void SetWalk(std::int32_t to);
    // The override when one is set; setting clears it.
    std::int32_t Ultimate() const;
    void SetUltimate(std::int32_t to);
    std::int32_t GetHit() const;
    void SetGetHit(std::int32_t);
    std::int32_t Charge() const;
    void SetCharge(std::int32_t to);
    std::int32_t Attack() const;
    void SetAttack(std::int32_t to);
    std::int32_t AttackB() const;
    void SetAttackB(std::int32_t to);
    std::int32_t AttackC() const;
    void SetAttackC(std::int32_t to);
    std::int32_t AttackD() const;
    void SetAttackD(std::int32_t to);
    std::int32_t AttackE() const;
    void SetAttackE(std::int32_t to);
    std::int32_t KOed() const;
    void SetKOed(std::int32_t to);
    std::int32_t Run() const;
    void SetRun(std::int32_t to);
    std::int32_t Shoot() const;
    void SetShoot(std::int32_t to);
    std::int32_t ShootB() const;
    void SetShootB(std::int32_t to);
    std::int32_t ShootC() const;
    void SetShootC(std::int32_t to);
    std::int32_t UltimateShoot() const;
    void SetUltimateShoot(std::int32_t to);
    std::int32_t Special() const;
    void SetSpecial(std::int32_t to);
    // −1 none.
    std::int32_t Evade() const;
    void SetEvade(std::int32_t to);
    std::optional<std::int32_t> OverrideIdle;
    std::optional<std::int32_t> OverrideWalk;
    std::optional<std::int32_t> OverrideUltimate;
    std::optional<std::int32_t> OverrideGetHit;
    std::int32_t GetAnimation(Symbol role) const; // "attack_b"; −1 for an unknown name
    void SetAnimation(Symbol role, std::int32_t);
    void ReadData(const Json&); // roles not named stay
    void SetAsMonsterDefaults();
    void SetAllToSingleSequence(std::int32_t);
    // To has no overrides then.
    static void CopyFromTo(const AnimationSequencesDef& from, AnimationSequencesDef& to);
};

}
