#pragma once

#include "game/effects/heroes/sylvath/sylvath_countdown.h"
#include "game/visuals/forward.h"

namespace game
{

// After the death of some whom she protects the hero rages for a while: she gets an effect, and a red gleam.
class SylvathBattleRageHandler : public SylvathCountdown
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void ProtectedKilled();
    void StacksUpdated();
    void Rage();
    void CalmDown();
    void SlotChanged(ActiveCampaignData&, Hero&);
    void Gleam();
    void StopGleam();

    bool raging = false;
    Ref<Effect> rage;
    Ref<FlashEffect> gleam; // none in headless parties
};

}
