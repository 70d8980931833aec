#pragma once

#include "game/defs/battle/overlay_def.h"
#include "game/effects/generic/hero_cooldown_handler.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Gharvo marks monsters, and rewards the heroes who strike them.
class GharvoLizardfolkTacticsHandler : public BaseActiveEffectKeyHandler
{
public:
    bool IsMarked(Monster&) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    void HurryNextAttack(Hero&);
    void Shield(Hero&); // by the upgrade Fighting Spirit
    void HeroBenched(ActiveCampaignData&, Hero&);
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&); // for the upgrade Rapid Strike
    void Update(float elapsed);
    void UpdateCalculated();

    OverlayDef overlay;
    Ref<EffectDef> faster; // next attack of the hero who strikes a marked monster
    Set<Weak<Monster>> marked;
    Dictionary<Weak<Hero>, float> counted; // seconds left
    HeroCooldownHandler shielded{false};
};

}
