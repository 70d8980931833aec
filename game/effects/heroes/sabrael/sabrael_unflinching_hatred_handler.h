#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Sabrael hates monsters with a certain tag. Each buff begins when he first strikes one, or turns one away, and lasts
// until the area changes.
class SabraelUnflinchingHatredHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*);
    bool EmbodimentOfTheLawBuffActive() const;
    bool OrdersDemandBuffActive() const;
    void MonsterTurnedAway(const Monster&); // for the ability that does it

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void SingleHit(ActiveCampaignData&, HeroAttackInstance&, MonsterTarget&);
    void AreaChanged() { EndBuffs(UnapplyReason::MayReturn); }
    void HeroMoved(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    EffectKeyHandler* EmbodimentBuff() const; // or none
    EffectKeyHandler* DemandBuff() const; // or none
    EffectKeyHandler* FavoredFoe() const; // or none
    void StartBuff(EffectKeyHandler*, const Monster&); // if he hates the monster
    void EndBuffs(UnapplyReason);
    void BuffsChanged();
};

}
