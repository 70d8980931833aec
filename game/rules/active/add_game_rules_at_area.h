#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Adds a rule to the others once the party has reached an area.
class AddGameRulesAtArea : public base::Object, public IActiveGameChange
{
public:
    explicit AddGameRulesAtArea(const Json& rule); // with the area

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    void AreaCompleted(ActiveCampaignData&, AreaLevel&);
    void CheckIfPastArea(std::int32_t level);

    const Json rule;
    const std::int32_t area;
    bool pastArea = false;
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
};

}
