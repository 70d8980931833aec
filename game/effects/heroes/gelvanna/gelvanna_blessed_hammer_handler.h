#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Says how strong her damage buff is: more with an upgrade for each hero of some kind, more for a while after her
// ultimate.
class GelvannaBlessedHammerHandler : public BaseActiveEffectKeyHandler
{
public:
    void UltimateAttackActivated(Quad bonus, std::int32_t seconds);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Update();
    void UltimateEnded();
    void HeroSlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    std::int32_t LawUpgrade() const;
    Quad LawBonus() const;

    Ref<UpgradeEffectWatcher> lawWatcher;
    engine::SimpleTimer ultimateTimer;
    Quad ultimateBonus;
};

}
