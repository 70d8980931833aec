#pragma once

#include "game/battle/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

class PermaUnavailable : public base::Object, public IActiveGameChange
{
public:
    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    void CatchUpOfflineProgress(ActiveCampaignData&, std::int32_t firstLevel, std::int32_t lastLevel);
};

}
