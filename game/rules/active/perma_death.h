#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

class PermaDeath : public base::Object, public IActiveGameChange
{
public:
    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    void PermaKillHero(ActiveCampaignData&, Hero&);
    std::vector<std::int32_t> GetRemovedHeroIDs() const;
};

}
