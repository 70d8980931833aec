#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_tween.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

// The pet Nibbo hops from its hero onto a monster and clings to it until it is sent on to another, or home. It deals no
// damage: its owner acts in the callbacks.
class FormationCharacterAnimationNibboAttack : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    void Start(Callback<void(Monster&)> startAttack, Callback<void(Monster&, bool cancelled)> endAttack,
        Callback<void()> whenNoMoreEnemies, bool allowRepeats);
    void PickNewEnemy(bool jumpedToCenter);
    void Finish(); // hops home; a second call does nothing
    bool IsAttack() const override { return Active(); }
    Callback<void()> FinishedCallback; // once, however it ends

protected:
    void Deactivate(bool finished) override;

private:
    Vector2 Perch() const; // on top of its hero
    void HopTo(Vector2, Callback<void()> arrived);
    void MoveOnHop(float part);
    void LandOnEnemy();
    void Cling(Monster&);
    void LeaveMonster();
    void FollowMonster();
    void Spark(Monster&);
    void BounceUp();
    void BounceDown();
    void ShowBounce(float part);
    void WaitForMonster();
    void MonsterCame();

    Callback<void(Monster&)> startAttack;
    Callback<void(Monster&, bool cancelled)> endAttack;
    Callback<void()> whenNoMoreEnemies;
    bool allowRepeats = false;
    bool goesHome = false;
    Set<Ref<MonsterTarget>> visited;
    Ref<MonsterTarget> target; // the monster that it hops to or sits on
    Weak<Monster> monster; // the monster that it clings to
    base::Subscriptions whileClinging;
    base::Subscriptions whileWaiting;
    engine::SimpleTween hopTween;
    Vector2 hopStart;
    Vector2 hopEnd;
    engine::SimpleTween bounceTween;
    Vector2 bounceTop; // from the figure's place
};

}
