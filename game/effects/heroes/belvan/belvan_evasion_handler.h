#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/amounts/amount_functions.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Belvan spends some of his stacks to evade an attack. They come back with time, and are fewer against monsters that
// grow in power. His account remembers how long he wasn't hit while too many attacked him.
class BelvanEvasionHandler : public BaseActiveEffectKeyHandler
{
public:
    BelvanEvasionHandler();
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;

private:
    Quad Count(Amounts::AmountRule&) const; // for its key
    void UpdateMaxStacks();
    void OverwhelmChanged(ActiveCampaignData&, Hero*);
    void AreaChanged();
    void Restore();
    void BeforeAttack(ActiveCampaignData&, Hero&);
    void AfterAttack(ActiveCampaignData&, Hero&);
    void OverwhelmedChanged(ActiveCampaignData&, Hero&, bool isOverwhelmed);
    void BeginRecord();
    void UpdateRecord();

    engine::SimpleTimer restoring;
    engine::SimpleTimer unhit; // since he was last hit
    Ref<Effect> evasion; // of one attack
};

}
