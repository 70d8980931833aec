#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class KivessaDivineSenseHandler;

// When she becomes aggressive after the last resort, her next attack is a mighty one. Then it has to cool down.
class KivessaThunderousSmiteHandler : public BaseActiveEffectKeyHandler
{
public:
    KivessaThunderousSmiteHandler();
    void Init(EffectKey&) override;
    std::int32_t CooldownRemaining() const; // seconds
    static std::optional<float> GetTotalCooldownTime(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    bool IsReady() const { return !cooldown.Active(); }
    float TotalCooldown() const;
    void ShowReady() const;
    void StanceChanged(KivessaDivineSenseHandler&);
    void UltimateChanged(ActiveCampaignData&, Hero&);
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void EndOverride() const;
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);

    engine::SimpleTimer cooldown;
    bool comesNext = false; // as soon as she has the ultimate of her new stance
};

}
