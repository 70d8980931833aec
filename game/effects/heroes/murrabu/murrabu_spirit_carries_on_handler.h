#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Murrabu doesn't die but turns into a spirit, which fights on at his place until a boss is beaten. The party's save
// remembers it.
class MurrabuSpiritCarriesOnHandler : public BaseActiveEffectKeyHandler
{
public:
    static bool IsInSpiritForm(Hero*); // also if something else makes him look dead
    static std::optional<Quad> GetBonusSpiritHealth(Hero*); // none without the ability
    void Revive();

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroDies(ActiveCampaignData&, Hero&);
    void BecomeSpirit();
    void LeaveSpirit();
    void Remember(bool spirit);

    bool isSpirit = false;
};

}
