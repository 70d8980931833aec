#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// With each wave more monsters may come; the key's amount is the chance in percent.
class SpawnAdditionalMonstersHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void WaveSpawned(ActiveCampaignData&, bool isBossArea);
    void TagMonster(Monster&);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    Symbol Tag() const; // of those that came, or empty

    Set<Weak<Monster>> tagged;
};

}
