#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

// Puts an effect on all monsters, also on those that come later, for half a minute. That goes on when the figure has
// long finished its movement.
class FormationCharacterAnimationVelmiraUltimate : public FormationCharacterAnimation
{
public:
    explicit FormationCharacterAnimationVelmiraUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

private:
    void Mark(Monster&);
    void Unmark(Monster&);
    void MonsterCame(ActiveCampaignData&, Monster&);
    void MonsterGone(ActiveCampaignData&, Monster&);
    void AmountChanged();
    Quad Amount() const;
    void EffectsEnd();

    EffectDef* const mark; // or none
    Dictionary<Weak<Monster>, Ref<Effect>> marks;
    engine::SimpleTimer time;
    Ref<HeroAttackInstance> attack; // in use until the effects end
    base::Subscriptions listen;
};

}
