#pragma once

#include "game/battle/forward.h"
#include "game/effects/generic/party_ride_handler.h"
#include "game/visuals/forward.h"

namespace game
{

// The party rides on a war machine or a ship. Monsters race after it and leap onto it; until then nothing kills them.
class WarMachineHandler : public PartyRideHandler
{
public:
    WarMachineHandler();

protected:
    void AddEffect() override;
    void RemoveEffect() override;
    Vehicle GetVehicle() const override;
    void AreaBegins() override;

private:
    class Pursuer;

    bool Lets(Symbol) const; // true unless the data forbid it
    void AddDust(engine::Drawable& layer, float y, float from, float to); // `from` and `to` are scales
    void ScrollingChanged();
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    void Leap(Monster&);
    void Landed(Monster&);
    void StopPursuit(Monster&);

    const Ref<BackgroundEffectRegion> leapRegion;
    const Ref<BackgroundEffectRegion> stopPushBackRegion;
    Dictionary<Weak<Monster>, Ref<Pursuer>> pursuers;
    std::vector<Ref<ParticleSystem>> dust;
};

}
