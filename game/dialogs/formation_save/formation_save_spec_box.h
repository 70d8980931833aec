#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// The specializations that a save chooses for one hero, one for each level that has some. Changes go into the choices
// at once, in the order in which they are made.
class FormationSaveSpecBox : public engine::Drawable
{
public:
    // The choices outlive it.
    FormationSaveSpecBox(OstvarsGameController* controller, HeroDef& hero, FormationSaveEditData& choices);
    void ClearSelected(); // what the gamepad has selected

private:
    struct Level {
        std::int32_t required;
        std::vector<UpgradeDef*> upgrades;
        UpgradeDef* chosen = nullptr;
        Ref<engine::DrawableButton> button;
        Ref<engine::DrawableButton> clearButton;
    };

    void MakeLevels();
    void ShowChosen();
    void Clicked(std::size_t level);
    void Choose(std::size_t level, UpgradeDef* upgrade);
    void Clear(std::size_t level);
    void Show(Level& level, UpgradeDef* upgrade);

    OstvarsGameController* controller;
    HeroDef& hero;
    FormationSaveEditData& choices;
    std::vector<Level> levels; // the lowest first
};

}
