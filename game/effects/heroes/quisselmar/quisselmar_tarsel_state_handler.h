#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/formation/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// An aura that strengthens heroes near him. Scents, which are other keys on him, make it stronger and wider.
class QuisselmarTarselStateHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;
    std::string GetMeatSauceEffectDescription(bool shortForm) const; // empty without a slot
    std::string GetRoastedVegetablesEffectDescription(bool shortForm) const; // empty without a slot

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    // The amounts at 1, 2, 3, 4, and 5 or more steps from a supporter
    using Amounts = std::array<double, 5>;

    Quad Scent(Symbol key, Quad input, EffectKeyCombineMode) const;
    double RoastedVegetables() const; // percent
    Amounts MeatSauceAmounts() const;
    double MeatSauce() const; // percent
    void ScentChanged(EffectKeyCollection&, EffectKey&);
    void AttackersMayHaveChanged();
    void UpgradeAdded(ActiveCampaignData&, Hero&);
    void SlotChanged();
    void Update();
    void SetReach(std::int32_t);
    void Retarget();
    void CountSmells();

    Ref<Effect> aura; // none before he stands somewhere
    Quad baseAmount;
    std::int32_t reach = 1; // steps
    double lastRoastedVegetables = 0; // as the texts show it
    engine::SimpleTimer timer;
    base::Subscriptions listenToSlot;
};

}
