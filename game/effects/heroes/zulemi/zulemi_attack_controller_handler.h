#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Zulemi's lightning strikes again whom it has struck before. Her ultimate turns her into a form of dread for a while.
class ZulemiAttackControllerHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void HeroKilled(ActiveCampaignData&, Hero&);
    void MonsterGone(ActiveCampaignData&, Monster&);
    void AreaChanged();
    void AdventureReset();
    void TakeDreadForm();
    void DreadFormEnds();
    void EndDreadEffects();
    void ShowDread(bool);

    Set<Weak<Monster>> struck; // by her base attacks in this area
    std::vector<Ref<EffectDef>> dreadDefs;
    std::vector<Ref<Effect>> dread; // in the form
    engine::SimpleTimer dreadTimer;
};

}
