#pragma once

#include "game/effects/generic/generic_debuff_on_attack_active_effect_key_handler.h"

namespace game
{

// Weakens some of the monsters that have a tag, from the start.
class MalvisseYesterdaysUndeadHandler : public GenericDebuffOnSpawnActiveEffectKeyHandler
{
protected:
    void CampaignEvents_MonsterSpawned(ActiveCampaignData&, Monster&) override;
};

}
