#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Scans all targets with beams, then damages them. Crits are rolled at the start; if any monster takes one, his bounty
// hunter ability learns its tags.
class FormationCharacterAnimationTrabaskinUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    struct Scan {
        Weak<Monster> Target;
        std::optional<CritInstance> Crit;
        // None in headless parties
        Ref<BeamLine> Beam;
        Ref<engine::Drawable> Outline; // of the monster, within which the grid shows
        Ref<engine::Drawable> Grid;
    };

    void ShowScans();
    void Show(Scan&) const;
    void MoveScans();
    void Move(const Scan&, float part) const;
    void Hide(const Scan&) const;
    void Strike();
    void EndScans();

    std::vector<Scan> scans;
    Ref<ParticleSystem> sparks; // on the last beam
};

}
