#pragma once

#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The digits of all health that Basimel has given in this adventure are stacks of the effect's "buff_upgrade". With
// another of her abilities a part of what was too much counts, too.
class BasimelHealingFlameHandler : public BaseActiveEffectKeyHandler, public IOfflineCatchUp
{
public:
    void Init(EffectKey&) override;
    Quad AmountHealed() const;
    void CatchUp(const OfflineSpan&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HealApplied(ActiveCampaignData&, Hero& by, double amount, double counted);
    void Add(Quad healed);
    void CountDigits() const;
    EffectStacks* BuffStacks() const; // or none
    Quad PartOfOverhealing() const;
};

}
