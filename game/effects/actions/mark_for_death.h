#pragma once

#include "game/battle/forward.h"
#include "game/effects/actions/game_action.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

class MarkForDeath : public GameAction
{
public:
    bool Execute(OstvarsGameController&, bool) override;
    MarkForDeath(Monster&, EffectKeyHandler&);
    static std::int32_t GetNumMarkedForDeathMonsters(ActiveCampaignData&);
    static std::int32_t GetNumMarkedForDeathMonstersEverStunned(ActiveCampaignData&);
};

}
