#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/visuals/forward.h"

namespace game
{

// A stack for each attack on him, kept by the account until the adventure begins anew. While monsters attack him he
// wears an armor.
class TarvuSteelbonesHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int64_t SteelbonesStackCount() const;
    void ResetStacks();

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroAttacked(ActiveCampaignData&, Hero&);
    void AdventureReset();
    void StacksChanged();
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    void WatchSlot();
    void AttackersChanged();
    void AliveChanged();
    void StartClock(engine::SimpleTimer&, float seconds, Callback<void()>);
    void SetArmored(bool);
    void AttackEnded();
    void Change();
    void Flash();
    void EndFlash();

    base::Subscriptions atSlot;
    base::Subscriptions untilAttackEnds;
    bool armored = false;
    engine::SimpleTimer armorTimer; // since the last attacker left
    engine::SimpleTimer changeTimer;
    engine::SimpleTimer flashTimer;
    Ref<FlashEffect> flash; // while he changes
};

}
