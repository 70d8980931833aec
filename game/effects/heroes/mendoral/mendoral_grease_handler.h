#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class GreasePuddle;

// Mendoral's attacks leave puddles of grease, which affect the monsters in them. His ultimate sets them on fire.
class MendoralGreaseHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    static std::int32_t GetMaxGreasePuddleCount(Hero*); // 0 without the ability

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    std::int32_t MostPuddles() const;
    void Hit(ActiveCampaignData&, HeroAttackInstance&, MonsterTarget&);
    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void Drop(Vector2);
    void LimitSoon();
    void RemoveExcess();
    void RemoveAll();
    void RemoveOldest();
    void Ignite();
    void Burn();
    void CountCaught();
    void Update(float elapsed);
    void UpdateMonsters(GreasePuddle&, std::span<Monster* const>);
    void Enter(GreasePuddle&, Monster&);
    enum class Which { All, Burning };
    void Leave(GreasePuddle&, Monster&, Which = Which::All);
    void MonsterGone(ActiveCampaignData&, Monster&);

    std::vector<Ref<EffectDef>> effectDefs;
    std::vector<Ref<GreasePuddle>> puddles; // the oldest first
    float untilUpdate = 0; // of the monsters in them, seconds
    engine::SimpleTimer limitTimer;
    engine::SimpleTimer burnTimer;
    std::int32_t ticks = 0; // of this fire
    Quad tickDamage;
};

}
