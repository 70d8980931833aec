#pragma once

#include "base/subscriptions.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/monsters/specials/monster_special_ability_handler.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Base of abilities that change how often heroes hit the monster. The chance is an effect on the monster; the party has
// a copy of it, which is described to the player.
class MonsterHitChanceAbility : public MonsterSpecialAbilityHandler
{
public:
    void Activate(const Json& details) override;
    void Deactivate() override;

protected:
    void SetHitChance(float percent);
    virtual void Missed(Hero&) = 0;
    virtual void AttemptedHit() = 0;

private:
    void MonsterMissed(ActiveCampaignData&, Hero&, Monster&);
    void AttemptingMonsterHit(ActiveCampaignData&, Hero&, Monster&);

    base::Subscriptions listen;
    std::array<Ref<Effect>, 2> effects;
};

// The chance changes with each attempt.
class MonsterSpecialAbilityDisplacerHandler : public MonsterHitChanceAbility
{
public:
    void Activate(const Json& details) override;

protected:
    void Missed(Hero&) override { SetHitChance(hitChance += missChanceIncrement); }
    void AttemptedHit() override { SetHitChance(hitChance += hitChanceIncrement); }

private:
    float hitChance = 0; // percent, without bounds
    float missChanceIncrement = 0;
    float hitChanceIncrement = 0;
};

// Only every few attacks hit; the others may hurt who tried.
class MonsterSpecialAbilityQuirrikHandler : public MonsterHitChanceAbility
{
public:
    void Activate(const Json& details) override;

protected:
    void Missed(Hero&) override;
    void AttemptedHit() override;

private:
    void UpdateHitChance();

    std::vector<Ref<EffectDef>> onMissEffectDefs;
    std::int32_t allowedAttackIndex = 3;
    std::int32_t currentAttackIndex = 0;
};

}
