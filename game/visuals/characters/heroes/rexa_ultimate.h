#pragma once

#include "engine/core/spline_path.h"
#include "game/battle/formation/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

class RexaBird;

// The first use calls her bird. While it is there the ultimate is ready again, and another use sends it to the
// monsters, where it explodes.
class FormationCharacterAnimationRexaUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void CallBird();
    void SendBird();
    void CountLateUse();
    Vector2 ChooseGoal() const;
    void Explode(Vector2);

    Weak<RexaBird> bird; // the bird stays when the figure's run ends
    bool isSent = false; // in this run
    bool isReadySoon = false;
    Ref<engine::Drawable> explosion;
};

// Comes from the left, shoots once a second, and leaves to the right when its time is up. Within a second after she has
// fallen or left her place it vanishes. It also comes if she falls meanwhile, and makes her ultimate ready again.
class RexaBird : public Aftermath
{
public:
    RexaBird(HeroAttackInstance&, FormationCharacter& figure, Quad damage);
    // Both call back once: false if it has vanished on its way.
    void Come(Callback<void(bool arrived)>);
    void DiveTo(Vector2, Callback<void(bool arrived)>);
    bool IsWaiting() const { return Running() && (phase == Phase::Comes || phase == Phase::Waits); }
    bool LeavesSoon() const; // within 5 seconds

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    enum class Phase { Comes, Waits, Dives, Leaves };

    void Fly(Phase, std::initializer_list<Vector2> way, float seconds);
    void Move(float part);
    void Arrive();
    void SetCooldown(float seconds) const; // of her ultimate
    void Squawk();
    void Shoot();
    void Rest();

    Hero& hero;
    const FormationSlot* const slot;
    const Vector2 place; // where it waits
    const Quad damage; // of a shot
    const std::int32_t duration; // seconds
    Phase phase{};
    float passed = 0; // in this phase
    engine::SplinePath way;
    float flight = 0; // seconds
    Callback<void(bool)> told;
    std::int32_t squawks = 0;
    Ref<MonsterTarget> target; // none: no shot is due
    float shotAt = 0; // of the phase's time

    // None in headless parties
    Ref<engine::Drawable> node;
    Ref<engine::Drawable> counter; // shows the squawks
    Ref<const AnimationSequencesDef> poses;
};

}
