#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Shows or hides the companions of the hero. Those whom somebody else calls later stay as they are.
class CompanionOverrideHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    void Override();

    Dictionary<Weak<FormationCharacter>, bool> wasVisible;
};

}
