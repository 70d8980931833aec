#pragma once

#include "game/effects/heroes/ophri/ophri_wild_magic.h"

namespace game
{

// Ophri is blue for a while. She changes only between her attacks.
class OphriFeelingBlueHandler : public OphriWildMagic
{
protected:
    void AddEffect() override;
    void Begins(Vector2 place, float seconds) override;
    void BeginsAgain(Vector2, float) override { }
    void Ends() override;

private:
    void AttackEnded(ActiveCampaignData&, Hero&);
    void Change();

    bool shouldBeBlue = false;
    bool isBlue = false;
};

}
