#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_tween.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Sends stars to the ultimate of the hero who must wait longest for his. When they arrive that one is ready, and
// Quarrom waits instead.
class FormationCharacterAnimationQuarromUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
    static bool HeroHasValidUlt(Hero& caster, Hero& other); // the caster can take the other's wait

protected:
    void Deactivate(bool finished) override;

private:
    class Stars;

    void Cast(engine::Drawable& figure, const engine::Drawable& from, Callback<void()> done);
    void PeekIn(std::int32_t graphic);
    void Slide(float from, float to, Callback<void()> done);
    void SendStars(Vector2 from);
    void TransitionStarts();
    Hero* FindLongestWaiting() const; // or none

    Ref<engine::Drawable> guest; // stands in for him while he is away; else none
    engine::SimpleTween slide;
    Weak<Stars> stars;
    base::Subscriptions untilEnd;
};

}
