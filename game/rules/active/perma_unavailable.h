#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/rules/active/lost_heroes.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Some heroes of the formation, chosen by chance, aren't available any more once certain areas are reached.
class PermaUnavailable : public base::Object, public IActiveGameChange
{
public:
    explicit PermaUnavailable(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    void CatchUpOfflineProgress(ActiveCampaignData&, std::int32_t firstLevel, std::int32_t lastLevel);

private:
    void AreaCompleted(ActiveCampaignData&, AreaLevel&);
    void CountArea(std::int32_t level);
    bool TakesHeroesAfter(std::int32_t level) const;
    std::vector<Hero*> GetCandidates() const;

    LostHeroes lost;
    const std::vector<std::int32_t> atAreas;
    const bool repeat;
    const std::int32_t repeatAtArea; // −1: after each area
    const std::int32_t removePercent;
    const std::int32_t removeAmount; // below 1: the percentage counts
    std::optional<std::string> tagExpression;
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
};

}
