#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Judges some of the monsters that come, and each boss. While they live, the second key of the effect has stacks.
class VelmiraYeBeJudgedHandler : public BaseActiveEffectKeyHandler
{
public:
    Quad GetCurrentBuff() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    EffectStacks* BuffStacks() const; // or none

    Dictionary<Weak<Monster>, Ref<Effect>> judged;
};

}
