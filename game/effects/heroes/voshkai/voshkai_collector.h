#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Killed monsters sometimes drop something that flies to the hero. Each is told to the effects that count it.
class VoshkaiCollector : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void KilledOffline(ActiveCampaignData&, std::int32_t hero, std::int32_t kills);
    double Chance() const; // 1 is always
    void PickedUp();
    void Glow() const;
    void Tell(std::int32_t collected) const;
};

}
