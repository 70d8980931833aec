#pragma once

#include "game/battle/formation/forward.h"
#include "game/visuals/characters/heroes/dash_through.h"

namespace game
{

// Obrix and her echo leap out of the picture. She comes back burning, charges across the field, and both return.
class FormationCharacterAnimationObrixUltimate : public FormationCharacterAnimationDashThrough
{
public:
    using FormationCharacterAnimationDashThrough::FormationCharacterAnimationDashThrough;
    void Start(const AttackRun&) override;
    void Pause() override;
    void Resume() override;

protected:
    void StopInternal() override;
    void Deactivate(bool finished) override;
    void JumpUpdate(Vector2 start, Vector2 end, float height, float percent) override;

private:
    std::vector<FormationCharacterAnimationLeap*> Leaps() const;
    void LeapTo(Vector2 own, Vector2 echos, float speed, void (FormationCharacterAnimationObrixUltimate::*then)());
    void Charge();
    void Return();
    void Land();
    void LeaveFlames(float travelled);

    Weak<FormationCharacter> echo; // or none
    float lastFlame = 0; // how far she had come
};

}
