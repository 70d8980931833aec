#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// One hero is several persons in turn. Each has looks, attacks and upgrades of its own.
class OneHeroIsManyHeroesHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void SwitchSoon(std::int32_t to); // in the next pass; the first wish counts
    void UpdateUpgradesSoon();
    void Pass();
    void SwitchTo(std::int32_t);
    void BecomeActive();
    void ShowLooks();
    void UpdateUpgrades();
    bool IsListed(std::int32_t effect, std::optional<std::int32_t> person = {}) const; // none: of any

    void Triggered();
    void HeroClaimed(Hero&);
    void HeroSkinChanged(ActiveCampaignData&, Hero&);
    void EffectKeyAdded(EffectKeyCollection&, EffectKey&);
    void UpgradePurchased(ActiveCampaignData&, UpgradeDef&);

    std::int32_t active = -1;
    std::optional<std::int32_t> next;
    base::Subscriptions untilPass;
    Ref<EffectTriggerHandler> trigger;
    std::vector<std::vector<std::int32_t>> effectsOf; // ids of definitions, by person
};

}
