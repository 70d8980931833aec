#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The form that Ombrel's ultimate gives her, for some time or some attacks. The ultimate gives the variant with the
// key's data, as the attack's "options" have it.
class OmbrelUltimateHandler : public BaseActiveEffectKeyHandler
{
public:
    void WhenTransformed(Callback<void()>); // now, or when her companion has come
    void FinishAttack(); // plays the transformation backwards
    Callbacks<void()> OnReturnedFromUltimate; // once, when she has her usual figure

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    const Json& Variant() const;
    bool CallCompanion();
    void Transformed();
    void AttackDone(HeroAttackInstance&);
    void HeroSlotChanged(ActiveCampaignData&, Hero&);

    Callbacks<void()> whenTransformed;
    bool isTransformed = false;
    bool returnsPlaying = false;
    bool hasCompanion = false;
    std::int32_t attacksLeft = 0;
};

}
