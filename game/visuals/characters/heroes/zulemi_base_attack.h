#pragma once

#include "engine/display/forward.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Beams of lightning hold all targets, and hurt them at the end.
class FormationCharacterAnimationZulemiBaseAttack : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    const Json& Data() const;
    void ShowBeams();
    void HideBeams();
    void Hold(float seconds);
    void Strike();

    std::vector<Ref<engine::Drawable>> shown; // beams, and where they strike
};

}
