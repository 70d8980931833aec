#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace engine
{
class MiniExpr;
}

namespace game
{

// Runs a formula whenever a trigger hits. It acts by the functions that it calls, and may count on a sum over the
// heroes.
class ExpressionOnTrigger : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Triggered(std::int32_t count);

    Ref<EffectTriggerHandler> trigger;
    Ref<engine::MiniExpr> perHero; // or none
    Ref<engine::MiniExpr> perTrigger; // or none
};

// Keeps the greatest (or another) number that a broadcast has told in a statistic of the account.
class UpdateStatFromBroadcastHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void BroadcastStacks(ActiveCampaignData&, Symbol name, std::int32_t value);
};

}
