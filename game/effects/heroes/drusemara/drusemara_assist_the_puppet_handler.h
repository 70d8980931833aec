#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Buffs of the hero whose amounts depend on her upgrades, the formation and her ultimate.
class DrusemaraAssistThePuppetHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void UpgradeAdded(ActiveCampaignData&, Hero&);
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void KeysChanged(EffectKeyCollection&, EffectKey&);
    void CalculateLater(); // once for all changes of a pass
    void Calculate();

    std::vector<Ref<Effect>> buffs;
    bool isWaiting = false;
};

}
