#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Lindrow blesses heroes: each of their attacks gives every monster that it hits one of four Lucky Breaks for a while.
// A Lucky Break grows with the number of heroes who have given it. His own ultimate gives all four.
class LuckOfHobvessaHandler : public BaseActiveEffectKeyHandler, public IOfflineCatchUp
{
public:
    void Init(EffectKey&) override;
    std::string GetEffectDescription(bool shortForm) const;
    void CatchUpAreas(ActiveCampaignData&, std::int32_t areas) override;

protected:
    void AddEffect() override;

private:
    enum Kind { Requisition, FollowThrough, Opportunity, Stagger, KindCount };
    struct LuckyBreak {
        Ref<Effect> Running;
        Dictionary<std::int32_t, Ref<engine::SimpleTimer>> Givers; // by the hero's id
    };

    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&);
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    Kind Choose() const;
    void Give(Monster&, const Hero& giver, Kind);
    void Expire(const Weak<Monster>&, std::int32_t giver, Kind);
    void Update(Monster&, Kind);
    void Forget(Monster&);
    Quad Number(Symbol name, Symbol increase) const; // of the data, with what the hero's upgrades add
    Quad OpportunityIncrease() const; // percent of the whole
    Quad Strength(Kind, std::size_t givers) const;
    void AmountChanged(EffectKeyCollection&, EffectKey&);
    bool IsBlessed(Hero&) const;
    void AreaCompleted();
    void CountAreas(std::int32_t); // those in which nobody lacks the blessing

    // Lucky breaks outlast the ability.
    Dictionary<Weak<Monster>, std::array<LuckyBreak, KindCount>> luckyBreaks;
    Dictionary<Weak<HeroAttackInstance>, Set<Weak<Monster>>> given; // by attacks that still run
};

}
