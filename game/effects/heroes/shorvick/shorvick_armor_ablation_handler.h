#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each hit of the hero on an armored monster adds a stack of a debuff, which lasts a while.
class ShorvickArmorAblationHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Ablation;
    class Gauge;

    void MonsterDamaged(ActiveCampaignData&, Monster&, Quad dealt, Quad taken, IEffectSource*);
    void Ablate(Monster&);
    Ref<Ablation> Begin(Monster&);
    static void ShowGauge(Monster&, Ablation&);
    void StacksChanged(Ablation&) const;
    void Update(float elapsed);
    void End(ActiveCampaignData&, Monster&);
    void EndAll();

    Dictionary<Weak<Monster>, Ref<Ablation>> ablations;
    double now = 0; // seconds of the party's time
};

}
