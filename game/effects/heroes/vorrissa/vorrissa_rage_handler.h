#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Vorrissa rages more with each of her attacks and of the monsters', and calms down at each new level. The first key of
// the effect has the stacks.
class VorrissaRageHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    static std::int64_t MaxRageStacks(Hero*);
    static float ReducePercent(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    std::int64_t MaxStacks() const;
    float PercentToLose() const;
    void UpdateMaxStacks();
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void AddStack();
    void SetStacks(double);
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void MonsterKilled();

    EffectStacks* rage = nullptr; // may be none
    bool isFurious = false; // another key of the effect is on
};

}
