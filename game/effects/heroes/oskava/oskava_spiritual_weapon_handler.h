#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/generic/attacking_companion_handler.h"

namespace game
{

// A weapon floats beside a hero. It strikes with the damage of his base attacks, one after the other.
class OskavaSpiritualWeaponHandler : public AttackingCompanionHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    std::optional<Look> OwnCompanion() const override;
    void HeroAttacks(Hero&, AttackDef&) override;

private:
    void StrikeNext();
    void Strike();
    void WeaponHits(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, Quad& damage);

    AttackDef* attack = nullptr;
    Quad damage; // of the strike that runs; 0: none does
    Quad waiting; // damage of the next strike
    engine::SimpleTimer nextPass;
};

}
