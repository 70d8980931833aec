#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Completed areas give rush stacks, which the account keeps. Once in each adventure, when a base attack is about to
// kill, they let the party skip to an area as high as the stacks and the favor allow.
class QuinnavelPlateausOfPellowbrimHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescriptionBreakdown(Hero*);

protected:
    void AddEffect() override;

private:
    double RushStacks() const;
    double AreasPerStack() const;
    double ExponentBonus() const; // a factor
    double MaxRushArea() const;
    std::int32_t AvailableRushArea() const;

    void AreasPassed(std::int32_t count);
    void AreaCompleted();
    void OfflineAreasCompleted(ActiveCampaignData&, std::int32_t start, std::int32_t end, std::int32_t total);
    void AreaSkipped(ActiveCampaignData&, AreaSkipSourceFlag, std::int32_t area);
    void GainGoldOfBosses(std::int32_t area);
    void AttackBegins(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void Rush();

    std::int32_t favorExponent = 0;
};

}
