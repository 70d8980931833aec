#pragma once

#include "game/effects/heroes/varrathon/varrathon_imitation_ability.h"

namespace game
{

// Counts his imitations. The party's statistics remember them.
class VarrathonRepeatedImitationHandler : public VarrathonImitationAbility
{
protected:
    void AddEffect() override;
    void Imitates(const std::optional<std::string>& monster) override;

private:
    void Save();
    void MaximumRaised();
};

}
