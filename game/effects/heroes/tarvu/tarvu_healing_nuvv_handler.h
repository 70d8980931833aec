#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

enum class CompanionWay;

// Tarvu's companion, who heals him after some hits, or some time after the first, by a part of what they did.
class TarvuHealingNuvvHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroDamaged(ActiveCampaignData&, Hero&, double amount);
    void HealHero();
    void BeginAnew();
    void AliveChanged();
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    void Show(CompanionWay);
    void Leave();
    void Hide();

    engine::SimpleTimer healTimer; // since the first hit
    double damageTaken = 0;
    double healAmount = 0;
    Ref<Effect> heal; // the last one
    Weak<FormationCharacter> nuvv; // none while he is away
};

}
