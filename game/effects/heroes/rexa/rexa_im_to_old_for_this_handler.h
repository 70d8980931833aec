#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/heroes/rexa/rexa_impatience.h"

namespace game
{

// While she is impatient, monsters come faster; how much depends on the ability's amount. An account's achievement
// counts the areas that she completes without losing her patience.
class RexaImToOldForThisHandler : public RexaImpatience, public IOfflineCatchUp
{
public:
    RexaImToOldForThisHandler();
    static bool HasSpawnDelayReduction(Hero*); // whether the reduction is active
    void CatchUp(const OfflineSpan&) override;

protected:
    void AddEffect() override;

private:
    void AmountChanged(EffectKeyCollection&, EffectKey&);
    void SetSpawnDelay();
    void MonstersChanged();
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void ChangeMood(bool toImpatient);

    void AreaCompleted();
    void AreasSkipped(ActiveCampaignData&, std::int32_t from, std::int32_t to);
    void CountAreas(std::int32_t more);
    void BonusChanged();
    bool GivesMuchBonus() const; // to any hero
    void StartOver();
    void SetCompletedAreas(std::int32_t);

    engine::SimpleTimer mood;
    engine::SimpleTimer bonus;
    std::optional<Quad> sass; // the amount that counts for the monsters now
};

}
