#pragma once

#include "game/effects/heroes/varrathon/varrathon_imitation_ability.h"

namespace game
{

// Counts the monsters that die while he imitates their kind.
class VarrathonWeakSpotHandler : public VarrathonImitationAbility
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;
    void Imitates(const std::optional<std::string>& monster) override;

private:
    void MonsterKilled(ActiveCampaignData&, Monster&);

    std::optional<std::string> imitated;
};

}
