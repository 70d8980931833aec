#pragma once

#include "game/effects/generic/generic_debuff_on_attack_active_effect_key_handler.h"

namespace game
{

// Only the monsters of Zerevos's last attack have his debuffs. He also counts how many places one of his upgrades
// reaches.
class ZerevosAttackDebuffHandler : public GenericDebuffOnAttackActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void CampaignEvents_HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&) override;

private:
    void HeroKilled(ActiveCampaignData&, Hero&);
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    void CheckAchievement();
};

}
