#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A buff that counts how many monsters have attacked her at once in this area.
class GelvannaHammerTimeHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    EffectStacks* Buff() const; // or none
    void Reset();
    void WatchSlot();
    void CountAttackers();
    void HeroSlotChanged(ActiveCampaignData&, Hero&);

    base::Subscriptions atSlot;
};

}
