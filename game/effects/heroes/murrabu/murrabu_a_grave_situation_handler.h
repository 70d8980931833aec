#pragma once

#include "game/effects/heroes/murrabu/murrabu_spirit_ability.h"

namespace game
{

// Monsters that attack the spirit add to his souls, of which he may have more.
class MurrabuAGraveSituationHandler : public MurrabuSpiritAbility
{
public:
    MurrabuAGraveSituationHandler() : MurrabuSpiritAbility("change_upgrade_data"_sym) { }
    static std::optional<Quad> GetBaseBonusAmount(Hero*); // percent; none without the ability
    static std::optional<Quad> GetBossBonusAmount(Hero*);

protected:
    void AddEffect() override;

private:
    void HeroAttacked(ActiveCampaignData&, Hero&, Monster&);
    static std::optional<Quad> AmountOf(Hero*, Symbol name);
};

}
