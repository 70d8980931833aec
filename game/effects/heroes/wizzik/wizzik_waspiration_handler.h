#pragma once

#include "game/defs/battle/overlay_def.h"
#include "game/effects/heroes/wizzik/wizzik_wasps.h"

namespace game
{

// The first version: wasps sit on the monsters that were struck. Every few deaths of such monsters add a stack to some
// buff for a while.
class WizzikWaspirationHandler : public WizzikWasps
{
public:
    WizzikWaspirationHandler();
    std::int32_t WaspKillCount() const { return kills; } // since the last stack

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    bool Counts(const Hero& attacker) const;
    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&);
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void MonsterLeaves(ActiveCampaignData&, Monster&);
    void AddStack();
    void Update(float elapsed);
    void ShowTime(std::size_t buff) const;

    OverlayDef overlay;
    Dictionary<Weak<Monster>, bool> wasped; // whether it shows the wasp
    std::vector<std::vector<float>> secondsLeft; // of each buff's stacks
    std::int32_t kills = 0;
};

}
