#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Puts "debuff_effects" on monsters that "debuffing_attack_ids" hit, or on every monster that spawns; most subclasses
// are empty. debuffEffectDefs filled before the base's Init are used instead.
class GenericDebuffOnAttackActiveEffectKeyHandler : public BaseActiveEffectKeyHandler
{
public:
    EffectCollectionHandler& DebuffCollectionHandler();
    void ApplyDebuffsToTarget(Monster&, std::int32_t hitCount);
    void UnapplyDebuffsOnTarget(Monster&);

protected:
    std::vector<Ref<EffectDef>> debuffEffectDefs;
    virtual void CampaignEvents_PreAttemptingMonsterHit(
        ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, Quad& damage, HitType);
    virtual void CampaignEvents_HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
};

class GenericDebuffOnSpawnActiveEffectKeyHandler : public BaseActiveEffectKeyHandler
{
public:
    EffectCollectionHandler& DebuffCollectionHandler();
    void ApplyDebuffsToTarget(Monster&, std::int32_t hitCount);
    void UnapplyDebuffsOnTarget(Monster&);

protected:
    std::vector<Ref<EffectDef>> debuffEffectDefs;
    virtual void CampaignEvents_MonsterSpawned(ActiveCampaignData&, Monster&);
};

}
