#pragma once

#include "game/effects/heroes/kivessa/kivessa_stance_ability.h"

namespace game
{

// Each monster that her stance's attack hits charges a shield, and each charge returns one attack.
class KivessaReflectiveShieldHandler : public KivessaStanceAbility
{
protected:
    void AddEffect() override;
    Symbol SwitchedKey() const override { return "return_bud_damage_when_hit"_sym; }
    bool ActsIn(KivessaStance) const override;
    void StanceChanges() override;

private:
    bool IsSecondVersion() const;
    void ChargesChanged();
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void HeroAttacked(ActiveCampaignData&, Hero&, Monster&, AttackDef&);
};

}
