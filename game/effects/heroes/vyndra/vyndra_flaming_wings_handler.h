#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Vyndra's wings burn when her ultimate ends, and raise the effect's damage key by their stacks, which go out one after
// the other. A kill of her base attack lights them anew, once for each attack; from then on they burn faster.
class VyndraFlamingWingsHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    Quad FlamingWingsBuffAmount() const;
    Quad BuffBaseAmount() const;
    Quad BuffStackAmount() const;
    std::int32_t FlamingWingsStacks() const { return stacks; }
    std::int32_t FlamingWingsMaxStacks() const;
    void SpreadWings(); // for the ultimate: they show in full until it ends
    static OverlayDef WingsLook(double alpha);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void StrengthenPartner() const;
    void BurnDown(float elapsed);
    float SecondsPerStack() const;
    void SetStacks(std::int32_t);
    double PartLeft() const; // of the stacks
    void AmountChanged(EffectKeyCollection&, EffectKey&);
    void UpdateBuff() const;
    void ShowWings(double alpha);

    std::int32_t stacks = 0;
    std::int32_t refills = 0; // since the last ultimate
    float passed = 0; // seconds since the last stack went out
    bool mayRefill = true;
    bool inUltimate = false;
    Weak<OverlayGraphic> wings;
};

}
