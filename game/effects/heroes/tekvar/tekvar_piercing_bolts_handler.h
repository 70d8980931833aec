#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "game/defs/battle/overlay_def.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each hit of Tekvar's bolts makes a monster more vulnerable, until none has hit it for a while.
class TekvarPiercingBoltsHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Wound : base::Object {
        Ref<Effect> effect;
        Quad amount; // of each stack
        std::int32_t stacks = 0;
        OverlayDef look;
        Ref<engine::Drawable> picture; // shows the stacks
        engine::SimpleTimer timer;
    };

    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&);
    void MonsterGone(ActiveCampaignData&, Monster&);
    void Heal(Monster&);
    void HealAll();
    Ref<Wound> MakeWound(Monster&);

    Dictionary<Weak<Monster>, Ref<Wound>> wounds;
    Ref<EffectDef> vulnerable;
    std::int32_t mostStacks = 0;
};

}
