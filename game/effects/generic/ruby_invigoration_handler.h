#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Critical hits of monsters charge the hero, his own take the charges away. A charged one hits critically more often.
class RubyInvigorationHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroAttacked(ActiveCampaignData&, Hero&, Monster&, AttackDef&, const CritInstance&);
    void AttackLanded(HeroAttackInstance&);
    EffectKeyHandler* Buff() const; // or none
    void ChangeCharges(std::int32_t by);

    std::int32_t charges = 0;
};

}
