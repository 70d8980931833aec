#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Brathe's hits also hurt all monsters around the struck one, the more so the more hexes there were at once in this
// area.
class BratheCloakOfFliesHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*); // empty without the ability

protected:
    void AddEffect() override;

private:
    void Hit(ActiveCampaignData&, HeroAttackInstance&, MonsterTarget&, Quad damage);
    Quad Percent(Quad base) const; // of a hit's damage
    std::int32_t MostHexes() const;
};

}
