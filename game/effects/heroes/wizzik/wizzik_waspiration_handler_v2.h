#pragma once

#include "game/effects/heroes/wizzik/wizzik_wasps.h"

namespace game
{

// The second version: every few attacks add a wasp around Wizzik, and a stack to some buff until the next area. His
// spirit form strengthens the buffs.
class WizzikWaspirationHandlerV2 : public WizzikWasps
{
public:
    static std::string GetDescription(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    class Wasp;

    void HeroAttackStarted(ActiveCampaignData&, Hero&);
    void AddStack();
    void AreaChanged();
    void AppearsDeadChanged(ActiveCampaignData&, Hero&);
    void UpdateAmounts();
    void AddWasp();
    void ClearWasps();
    std::int32_t WaspGraphic() const;
    void HeroSkinChanged(ActiveCampaignData&, Hero&);
    void Update();

    std::int32_t attacksLeft = 0; // until the next stack
    std::vector<std::pair<Quad, Quad>> amounts; // of each buff: usual, in spirit form
    std::vector<Ref<Wasp>> wasps; // none in headless parties
};

}
