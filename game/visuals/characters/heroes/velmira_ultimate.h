#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

// Puts its signs on all monsters while the figure still moves.
class FormationCharacterAnimationVelmiraUltimate : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    void Start(const AttackRun&) override;

private:
    Weak<Aftermath> signs; // of the last run
};

// An effect on all monsters, also on those that come later, that is as strong as the portents which the hero has given.
class VelmiraSigns : public Aftermath
{
public:
    explicit VelmiraSigns(HeroAttackInstance&);

private:
    void Mark(Monster&);
    void MonsterCame(ActiveCampaignData&, Monster&);
    void MonsterLeft(ActiveCampaignData&, Monster&);
    void AmountChanged();
    Quad Amount() const;

    EffectDef* const sign; // or none
    Dictionary<Weak<Monster>, Ref<Effect>> marks;
};

}
