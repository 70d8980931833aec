#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When Kelvareth's ultimate ends while he outflanks, those of the other heroes are ready sooner.
class KelvarethTheUltimateOutflankHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void Shorten(Hero&, float part);
    void ShowOnButton(const Hero&) const;
};

}
