#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class PlagueCollection;

// Voddek puts three kinds of plagues on monsters: now and then on one that comes, and on those that he hits. They may
// spread when a monster dies. With the third kind a monster's pain hurts those around it.
class VoddekPlagueHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetPlagueEffectDetailsDesc(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&);
    void MonsterDamaged(
        ActiveCampaignData&, Monster&, Quad damage, Quad healthChange, IEffectSource*, MonsterDamageCategory);
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    void HeroSlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);

    PlagueCollection& PlaguesOf(Monster&); // new ones if it has none
    Quad BonusOf(std::int32_t plague) const;
    void AddPlague(Monster&);
    void Spread(const PlagueCollection&, Monster& from, Monster& to);
    void ShowSpread(const Monster& from, Monster& to, PlagueCollection& host, bool isNewHost) const;
    void ShowExplosion(Monster&);
    void RemoveAll();

    engine::SimpleTimer cooldown; // of plagues for those that come
    Dictionary<Weak<Monster>, Ref<PlagueCollection>> plagued;
    Set<Weak<Monster>> exploding; // each shows one at a time
};

}
