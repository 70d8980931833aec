#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Left alone he grows grumpy, the faster the further back he stands; the deeds of three friends cheer him up. He is
// strongest in between.
class SodrekGrumpyHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetStackDisplayString() const; // white, or green when he is strong
    float GetStacksPerTick() const;
    void StartLightningBreathEffect(); // half grumpy, and for a while hardly anything changes it

protected:
    void AddEffect() override;

private:
    void Add(float more);
    void CheerUp(Symbol deed, float usual); // by a part
    void HeroAttackEnded(ActiveCampaignData&, Hero&);
    void HeroAttacked(ActiveCampaignData&, Hero&);
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void AreaCompleted();
    void AmountChanged(EffectKeyCollection&, EffectKey&);
    void Update();
    std::int32_t Most() const;
    std::int32_t RoundedStacks() const;
    float Strength() const; // a factor

    float stacks = 0;
    engine::SimpleTimer growing;
    engine::SimpleTimer cheered; // by a friend who was attacked
    engine::SimpleTimer breath;
    Weak<OverlayGraphic> overlay;
};

}
