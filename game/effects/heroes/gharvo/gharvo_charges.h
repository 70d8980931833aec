#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Base of the abilities with which Gharvo spends a charge instead of a life, and strikes back with his ultimate.
// Charges return one by one. The party's statistics know how many are missing.
class GharvoCharges : public BaseActiveEffectKeyHandler
{
public:
    GharvoCharges();

protected:
    std::string DescribeCharges() const;
    std::int32_t Charges() const { return charges; }
    void SetCharges(std::int32_t); // clamped
    // False if he couldn't start; `done` was called all the same.
    bool StrikeBack(Monster* first, Callback<void(bool finished, HeroAttackInstance&)> done);
    virtual bool Recharges() const; // whether it recharges at present
    virtual void ChargesChanged() { }

private:
    virtual std::int32_t MaxCharges() const = 0;
    virtual float RechargeTime() const = 0;

    std::int32_t charges = 0;
    engine::SimpleTimer recharge;
};

}
