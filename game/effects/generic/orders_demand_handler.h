#pragma once

#include "game/effects/generic/formation_ability_buff_handler.h"
#include "game/effects/heroes/sabrael/sabrael_mask.h"

namespace game
{

// Monsters that Sabrael turns away from others add stacks, also to a buff, until none came for a while. Those he hates
// start boosts: turned away, one of this ability and its buff; struck, one of an upgrade's formation ability.
class OrdersDemandHandler : public FormationAbilityBuffHandler
{
public:
    void Init(EffectKey&) override;
    void KeyRemoved(EffectKey&) override;
    std::string GetCooldownDesc() const;
    std::string GetUnflinchingHatredDesc() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
    Quad Strengthen(Hero& on, Quad amount) const override;

private:
    void MonsterTurnedAway(ActiveCampaignData&, Monster&, const Set<std::int32_t>& heroIDs);
    void SingleHit(ActiveCampaignData&, HeroAttackInstance&, MonsterTarget&);
    void StartBoost(engine::SimpleTimer&, const Monster&); // if he hates it
    void BoostChanged();
    void NobodyCame();
    void StacksChanged();
    void TellHatred() const;
    Quad StrengthenOwn(EffectKey*, const EffectKeyQueryParams&, IEffectOwner*, Quad amount) const;
    Quad WithHatred(Quad amount) const;

    engine::SimpleTimer cooldown;
    engine::SimpleTimer demand; // these two: while the boosts run
    engine::SimpleTimer embodiment;
    Ref<Effect> buff;
    SabraelMask mask;
};

}
