#pragma once

#include "game/effects/forward.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

// Turns her into another figure, which an ability makes of use. A former one returns first.
class FormationCharacterAnimationOmbrelUltimate : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    void Start(const AttackRun&) override;
    bool IsAttack() const override { return true; }
    bool WaitsForReturn() const { return waits; }

protected:
    void Deactivate(bool finished) override;

private:
    void ReportTimeout() const;
    void ChooseVariant(const Json& options);
    bool EndFormerOnes();
    void Play(void (FormationCharacterAnimationOmbrelUltimate::*then)());
    void Transform();
    void ChangeGraphic();
    void Act();

    Hero* hero = nullptr; // during a run
    Json variant;
    std::int32_t graphic = 0;
    bool waits = false;
    Ref<Effect> ability; // none before it acts
};

}
