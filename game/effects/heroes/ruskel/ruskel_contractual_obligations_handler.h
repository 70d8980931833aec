#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When the heroes in the column before Ruskel have attacked often enough, there is more gold for a while: the more
// heroes, the more.
class RuskelContractualObligationsHandler : public BaseActiveEffectKeyHandler
{
public:
    RuskelContractualObligationsHandler();
    void Init(EffectKey&) override;
    std::string GetEffectDescription(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackEnded(ActiveCampaignData&, Hero&);
    void CountPartners();
    void ShowPartners();
    std::int32_t Required() const;

    std::vector<FormationSlot*> column;
    std::int32_t partners = 0; // heroes in it
    std::int32_t fulfilled = 0;
    Ref<EffectDef> buffDef;
    Ref<Effect> buff; // while it lasts
    engine::SimpleTimer buffTimer;
};

}
