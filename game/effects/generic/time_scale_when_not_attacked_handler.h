#pragma once

#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When no hero was attacked for a while the party's time runs faster, until the next attack.
class TimeScaleWhenNotAttackedHandler : public BaseActiveEffectKeyHandler, public IOfflineCatchUp
{
public:
    std::string GetTimeUntilActiveDesc() const; // empty while it runs faster
    void CatchUpAreas(ActiveCampaignData&, std::int32_t areas) override { CountDashAreas(areas); }

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Update(float elapsed);
    void Start();
    void Stop();
    void BeginAnew();
    void HeroBenched(ActiveCampaignData&, Hero&);
    void UpgradePurchased();
    void AreaCompleted();
    void CountDashAreas(std::int32_t areas); // while it runs faster
    Quad BonusSoFar(EffectKey*, const EffectKeyQueryParams&, IEffectOwner*, Quad amount) const;
    double Delay() const;

    bool isFaster = false;
    double quietFor = 0; // seconds since the last attack
    Weak<OverlayGraphic> overlay;
};

}
