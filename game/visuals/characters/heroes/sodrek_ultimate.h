#pragma once

#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Sodrek breathes lightning at all monsters, sometimes from nearby. If it strikes many it changes his mood.
class FormationCharacterAnimationSodrekUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    std::optional<Vector2> FindJumpPoint() const;
    void Breathe(Callback<void()> done);
    void BeginBreath();
    void EndBreath();
    void Sweep(std::size_t step);
    void FlashSome();
    void Strike();

    // Drawn while the breath lasts; none in headless parties.
    Ref<engine::Drawable> cone;
    Ref<LightningEffect> flicker;
};

}
