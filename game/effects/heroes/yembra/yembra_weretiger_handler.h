#pragma once

#include "engine/display/play_with_callback.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// After some attacks Yembra turns into a tiger, and after some time back. A bar over her shows how far it is.
class YembraWeretigerHandler : public BaseActiveEffectKeyHandler
{
public:
    bool InTigerForm() const { return tiger; }
    std::string GetDescription() const;
    void AttackFinished(HeroAttackInstance&); // also those of her companions that count as hers
    void SetTurnBackTimeScale(float to) { timeAsTiger.SetTimeScale(to); } // 0: she stays a tiger

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    Quad ValueOf(Symbol key, Quad base, EffectKeyCombineMode) const; // with what her keys change
    std::int32_t AttacksNeeded() const;
    void ValuesChanged();
    void Update();
    void UpdateBar();
    void HeroSkinChanged(ActiveCampaignData&, Hero&);
    void Transform(bool toTiger);
    void BecomeTiger();
    void TimeIsUp();
    void BecomeHuman();
    void HasTransformed();

    bool tiger = false;
    bool transforming = false;
    bool readyToTurnBack = false; // after her next attack
    std::int32_t attacks = 0; // as a human
    engine::SimpleTimer timeAsTiger;
    engine::ManagedAnimationCallbackSet plays;
    Weak<OverlayGraphic> bar;
    Ref<Effect> strength;
    Ref<Effect> greed;
};

}
