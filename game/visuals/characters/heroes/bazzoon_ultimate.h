#pragma once

#include "engine/core/count_waiter.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// A spell of Bazzoon's, which goes on when he is interrupted. The attack's data name the effects that it brings.
class BazzoonSpell : public Aftermath
{
public:
    Callback<void()> OnEnded;

protected:
    BazzoonSpell(HeroAttackInstance&, Symbol data, Quad damage);
    void Strike(Monster&);
    void Give(Symbol effect, IEffectOwner* to); // none: the party
    void BringWeather(Symbol effect, WeatherType); // unless it is there
    void Ended() override { OnEnded.CallOnce(); }

    const Json data;

private:
    const Quad damage;
};

// Base of his ultimates: while his figure plays he casts a spell.
class FormationCharacterAnimationBazzoonUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
    virtual void Cast() = 0;
    void WaitFor(BazzoonSpell&); // the attack ends with it, too

private:
    bool hasCast = false;
    engine::CountWaiter figureAndSpell{engine::CountWaiterMode::WaitForGo};
};

}
