#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When a hero whom Basimel heals would die, she takes his place for a while, and he lives on in hers. Only in the party
// that is played.
class BasimelSelfSacrificeHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    std::int32_t DurationRemaining() const; // seconds
    std::int32_t CooldownRemaining() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroDamaged(ActiveCampaignData&, Hero&, double amount, double taken);
    void HeroDies(ActiveCampaignData&, Hero&);
    void HeroKilled(ActiveCampaignData&, Hero&);
    bool MaySave(const Hero&) const;
    bool Heals(Hero&) const;
    void TimeIsUp();
    void GoBack();
    void SwapWithSaved();

    engine::SimpleTimer duration;
    engine::SimpleTimer cooldown;
    double killingBlow = 0; // the last one's damage
    Weak<Hero> saved; // the hero who stands in her place, or none
    Ref<Effect> overwhelm;
    std::int32_t priority = 0; // among those who may save a hero
};

}
