#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/heroes/varrathon/varrathon_imitation_ability.h"

namespace game
{

// Grows each second of an imitation in which he faces only bosses.
class VarrathonMinionMeetsMasterHandler : public VarrathonImitationAbility
{
public:
    VarrathonMinionMeetsMasterHandler();

protected:
    void AddEffect() override;
    void RemoveEffect() override;
    void Imitates(const std::optional<std::string>& monster) override;

private:
    void Tick();

    engine::SimpleTimer ticker;
};

}
