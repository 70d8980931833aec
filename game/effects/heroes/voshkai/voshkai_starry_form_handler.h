#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/generic/generic_debuff_on_attack_active_effect_key_handler.h"

namespace game
{

// Voshkai's ultimate gives the hero another form for a while, and weakens the monsters that it hits.
class VoshkaiStarryFormHandler : public GenericDebuffHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Transform();
    void TurnBack();
    void BecomeHimself();
    void Weaken(ActiveCampaignData&, Monster&, std::int32_t stars);

    engine::SimpleTimer transformed;
    bool isStarry = false; // also while turning back
};

}
