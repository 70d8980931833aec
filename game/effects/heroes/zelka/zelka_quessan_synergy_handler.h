/*
 * Declares a synergy whose stacks come from what happens to monsters, and which also tells how
 * many stacks a span of time is worth.
 */
#pragma once

#include "game/effects/generic/quessan_synergy_handler.h"

namespace game
{

// Gains stacks whenever a monster is slowed or stunned.
class ZelkaQuessanSynergyHandler : public QuessanSynergyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;
    // Whole stacks only, one for 6 seconds: 59 seconds give 9.
    std::int64_t StacksInTime(std::int32_t seconds) const override { return seconds / 6; }

private:
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void MonsterLeaves(ActiveCampaignData&, Monster&);
    void KeyAdded(EffectKeyCollection& holder, EffectKey&);
    void Stunned(ActiveCampaignData&, Monster&, IEffectSource*, MonsterStunState);

    Set<Weak<Monster>> watched;
};

}
