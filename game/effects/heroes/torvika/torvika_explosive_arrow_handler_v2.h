#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// While monsters attack the formation she has another base attack, by the second key of the effect.
class TorvikaExplosiveArrowHandlerV2 : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    static std::string GetDescription(Hero*);
    static inline std::int32_t TorvikaHeroID = 0; // the hero with this ability
    std::int32_t LargestNumEnemiesHit() const { return largestNumEnemiesHit; } // by one arrow, in this area
    // Raised for all parties.
    static Event<void(ActiveCampaignData&)>& OnLargestNumEnemiesHitChanged()
    {
        static Event<void(ActiveCampaignData&)> event;
        return event;
    }

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    EffectKeyHandler* OtherAttack() const; // or none
    void AttackersChanged();
    void SwitchAttack();
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void AreaChanged() { SetLargestNumEnemiesHit(0); }
    void SetLargestNumEnemiesHit(std::int32_t);

    std::int32_t largestNumEnemiesHit = 0;
};

}
