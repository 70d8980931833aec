#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

using AnimationMaker = Ref<FormationCharacterAnimation> (*)(FormationCharacter&);

// One for each class of animations: Make<FormationCharacterAnimationBratheUltimate>.
template <class T>
Ref<FormationCharacterAnimation> Make(FormationCharacter& character)
{
    return New<T>(character);
}

// The rows of all attack animations. Rows by type, and by name for Animations ("animation" of MELEE),
// SpecialMeleeAttacks ("special_melee") and UltimateAttacks ("ultimate"); BAZZOON_ULT has three, drawn at random.
class AttackAnimationTable
{
public:
    static AnimationMaker Find(const AttackAnimationInfo&); // none: the start fails as without targets
    static bool PlaysOwnSequences(const AttackAnimationInfo&); // the figure's, whatever the attack names
};

}
