#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A pale double of Velthorna stands where the effect acts from: beside her, or beside another hero. The account counts
// the areas that they complete side by side.
class VelthornaInvokeDuplicityHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void ShowDouble();
    FormationSlot* PlaceOfDouble() const;
    void SlotChanged();
    void HeroSkinChanged(ActiveCampaignData&, Hero&);
    void TransitionComplete();
    void AreaCompleted();
    void AreasCompleted(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t count);
    void CountAreas(std::int32_t);

    Weak<FormationCharacter> illusion;
};

}
