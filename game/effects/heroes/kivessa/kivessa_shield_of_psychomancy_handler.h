#pragma once

#include "game/effects/heroes/kivessa/kivessa_stance_ability.h"

namespace game
{

// While she is aggressive another attack strikes for her, and the more it hits the stronger she is.
class KivessaShieldOfPsychomancyHandler : public KivessaStanceAbility
{
protected:
    void AddEffect() override;
    Symbol SwitchedKey() const override { return "buff_upgrade"_sym; }
    bool ActsIn(KivessaStance stance) const override { return stance == KivessaStance::Aggressive; }
    void StanceChanges() override { SetStacks(0); }
    void Switch(bool on) override;

private:
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void SetStacks(std::int32_t) const;
};

}
