#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Teaches monsters to wait, to be struck and to be parried: each lesson is an effect.
class VassiloraTrainingMontageHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&);
    void MonsterAttacks(ActiveCampaignData&, Monster&);
    void Teach(Monster&, EffectDef*);
    void TeachOnce(Monster&, EffectDef*); // unless it has that lesson

    std::int32_t sincePause = 0; // monsters
};

}
