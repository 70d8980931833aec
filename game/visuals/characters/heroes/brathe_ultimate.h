#pragma once

#include "engine/core/count_waiter.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Opens a void before the party. It draws in the monsters that are near, hurts them, and holds them until it ends.
class FormationCharacterAnimationBratheUltimate : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationBratheUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    float PartOfWay(Symbol name, double usual) const; // from the right end of the field to the party
    float PlaceOnWay(float part) const;
    void Open();
    void ChooseMonsters();
    void Pull(Monster&);

    engine::CountWaiter running; // the figure, the void and the pulls
    Ref<engine::Drawable> shownVoid;
    std::vector<Weak<Monster>> held;
};

}
