#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When Zelka is overwhelmed, once in each area, three other keys of the effect begin: a stun until she no longer is, a
// barrier for several heroes, and a buff that counts those who still have theirs.
class ZelkaFailsafeV2Handler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void OverwhelmedChanged(ActiveCampaignData&, Hero&, bool overwhelmed);
    void TempHPChanged(Hero&, double now, double max, IEffectSource*);
    void RaiseBarriers();
    void LowerBarriers();
    void CountBarriers();
    void EndKey(Symbol index);

    bool wasUsed = false; // in this area
    double barrier = 0; // health of each
    Dictionary<Weak<Hero>, Ref<Effect>> shielded; // with what shows on them
    base::Subscriptions whileShielded;
};

}
