#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation.h"
#include "game/visuals/forward.h"

namespace game
{

// Steps to the middle of the field and takes some monsters out of this plane.
class FormationCharacterAnimationBelizzraUltimate : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    void Start(const AttackRun&) override;
    bool IsAttack() const override { return true; }

protected:
    void Deactivate(bool finished) override;

private:
    using Step = void (FormationCharacterAnimationBelizzraUltimate::*)();
    bool HasFrame(std::int32_t) const;
    void At(std::int32_t frame, Step); // at once if the sequence is too short
    void StepToCenter();
    void ChooseMonsters();
    void ShiftDue(float elapsed);
    void StepHome();

    HeldAttack attack;
    std::int32_t sequence = 0;
    std::int32_t maxMonsters = 1; // of the last attack that named it
    std::vector<Weak<Monster>> chosen; // monsters that wait for their beams
    float untilNext = 0; // seconds
    base::Subscriptions whileShifting;
};

// Holds a monster with a beam and makes it rise and fade. It leaves without being killed.
class EnemyShift : public Aftermath
{
public:
    EnemyShift(HeroAttackInstance&, const FormationCharacter& from, Monster&);
    void Go();

protected:
    void Update(float elapsed) override;
    void Ended() override { TakeAway(); }

private:
    void TakeAway();
    void Show(float grown, float shifted);

    const Weak<Monster> monster;
    const Vector2 beamStart;
    const float beamSeconds; // until the beam reaches the monster
    const float delay; // until the monster rises
    const float shiftSeconds;
    float passed = 0;
    bool gone = false;
    Ref<SegmentedLine> beam; // both: none in headless parties
    Ref<engine::Drawable> glow;
};

}
