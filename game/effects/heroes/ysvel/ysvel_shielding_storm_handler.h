#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// An electrified monster that attacks Ysvel gives her a shield: other keys of the effect, one of which is its cooldown.
class YsvelShieldingStormHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroAttacked(ActiveCampaignData&, Hero&, Monster&);
    void TempHPChanged(Hero&, double now);
    void EndShield();
    EffectKeyHandler* OtherKey(Symbol index) const;
};

}
