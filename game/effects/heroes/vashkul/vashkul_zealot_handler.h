#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Heroes beside him earn zealot stacks by killing. The account keeps them for ever; they strengthen him, and
// at certain numbers his blood rage gets better. In it he has another form, and marks monsters that he strikes.
class VashkulZealotHandler : public BaseActiveEffectKeyHandler
{
public:
    VashkulZealotHandler();
    std::string GetEffectDescription(bool shortForm) const;
    std::string GetSynergyDescription(bool shortForm) const;
    std::string GetBloodRageDescription(bool shortForm) const;
    Quad GetZealotStackCount() const;

protected:
    void AddEffect() override;

private:
    std::int32_t Stacks() const;
    const EffectKey* FindOwn(Symbol key) const; // among his own keys; or none
    double ExtraRageSeconds() const;
    bool HasUnlocked(std::int32_t stacks) const;
    Quad RageFactor() const; // of his damage
    Quad PartyBonus() const; // percent, of the rage
    Quad OwnBonus() const; // percent
    void UpdateBonuses();
    void KeyChanged(EffectKeyCollection&, EffectKey&);

    bool CountsKillsOf(Hero&) const;
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void Rage();
    void CalmDown();
    void Mark(Monster&);
    std::string DescribeNext(std::int32_t stacks) const;
    std::string DescribeBonus(Quad percent) const;

    Ref<Effect> ownBuff;
    engine::SimpleTimer rage;
    std::vector<Ref<Effect>> rageEffects;
    Ref<EffectDef> mark; // none before the first
    std::int32_t markPercent = 0;
};

}
