#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Fezzork's armor gains a stack each second in which nobody attacks him. Each makes him healthier. When he is attacked
// it pays for a shield and for another base attack.
class FezzorkPowerArmorHandler : public BaseActiveEffectKeyHandler
{
public:
    FezzorkPowerArmorHandler();
    // Called by his two ultimates. For a while after the first nothing costs stacks; after the other he gets none.
    void Recharge();
    void Overcharge();
    std::string GetEffectDescription(bool shortForm) const;
    std::string GetLightningLauncherCooldown(bool shortForm) const;
    std::string GetTinyBulwarkCooldown(bool shortForm) const;
    std::string GetPowerArmorMaxStacks() const;

protected:
    void AddEffect() override;

private:
    const EffectKey* KeyOf(Symbol) const; // the first on him, or none
    std::int32_t MaxStacks() const;
    bool IsAttackedBy(std::int32_t count) const;
    void Start(engine::SimpleTimer&, float seconds, Callback<void()>, engine::Repeat = engine::Repeat::Once);
    bool TimersRun() const;

    void StartGaining();
    void NumAttackersChanged(
        ActiveCampaignData&, Hero*, FormationSlot&, std::int32_t count, AttackingMonsterChangeType);
    void AddStacks(std::int32_t);
    bool Pay(const EffectKey& ability);
    void StartCooldown(engine::SimpleTimer&, const EffectKey& ability, Callback<void()> then);
    void UseAbilities();
    void UseBulwark();
    void EndBulwark();
    void UseLauncher();
    void AttackEnded();
    void ChooseUltimate();
    void Describe();

    std::int32_t stacks = 0;
    engine::SimpleTimer gaining;
    engine::SimpleTimer recharged;
    engine::SimpleTimer overcharged;
    engine::SimpleTimer bulwark;
    engine::SimpleTimer bulwarkCooldown;
    engine::SimpleTimer launcherCooldown;
    Ref<Effect> health;
    Ref<Effect> overchargeBuff;
    Ref<Effect> bulwarkBuff;
    Ref<Effect> launcher; // until his next attack has ended
};

}
