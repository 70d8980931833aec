#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/core/effect_collection_handler.h"
#include "game/effects/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Puts "debuff_effects" on monsters and takes them off again; the two classes below say when. debuffEffectDefs filled
// before this Init are used instead.
class GenericDebuffHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    EffectCollectionHandler& DebuffCollectionHandler() { return debuffs; }
    void ApplyDebuffsToTarget(Monster&, std::int32_t hitCount);
    void UnapplyDebuffsOnTarget(Monster&);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

    std::vector<Ref<EffectDef>> debuffEffectDefs;
    base::Subscriptions listenForMonsters; // from AddEffect to RemoveEffect

private:
    void AlreadyApplied(Effect&, std::int32_t hitCount);

    EffectCollectionHandler debuffs;
};

// Debuffs the monsters that the attacks in "debuffing_attack_ids" hit; most subclasses are empty.
class GenericDebuffOnAttackActiveEffectKeyHandler : public GenericDebuffHandler
{
protected:
    void AddEffect() override;
    virtual void CampaignEvents_PreAttemptingMonsterHit(
        ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, Quad& damage, HitType);
    virtual void CampaignEvents_HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);

private:
    bool Debuffs(const HeroAttackInstance&, bool beforeDamage) const;
    bool Debuffs(HitType) const;
};

// Debuffs every monster that spawns.
class GenericDebuffOnSpawnActiveEffectKeyHandler : public GenericDebuffHandler
{
protected:
    void AddEffect() override;
    virtual void CampaignEvents_MonsterSpawned(ActiveCampaignData&, Monster&);
};

}
