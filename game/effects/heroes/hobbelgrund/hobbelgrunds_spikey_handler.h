#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each death of a monster that the hero has hit gives the effect a stack; they dwindle all the time. A hit on
// a monster that was hit before may also strike a new one.
class HobbelgrundsSpikeyHandler : public BaseActiveEffectKeyHandler
{
public:
    HobbelgrundsSpikeyHandler();
    std::string GetCooldownDesc() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    std::int32_t MaxStacks() const;
    void SetStacks(double);
    void Dwindle();
    void Update(float elapsed);
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    bool StrikesAgain() const;
    void ChooseUnknown(MonsterTargetSource&) const;

    EffectStacks* shownStacks = nullptr; // may be none
    double stacks = 0; // with the part that isn't shown
    engine::SimpleTimer reduction;
    double secondsAtMaximum = 0; // without interruption
    Set<Weak<Monster>> known; // monsters that he has hit
    bool isAdditional = false; // the attack that runs, which brings no further one: they would never end
};

}
