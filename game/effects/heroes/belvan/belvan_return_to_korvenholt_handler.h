#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// For an achievement: each of three heroes must once be the strongest of a full formation in which all three stand.
class BelvanReturnToKorvenholtHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void HeroPlaced(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    void HeroLeveled(Hero&);
    void Check();
};

}
