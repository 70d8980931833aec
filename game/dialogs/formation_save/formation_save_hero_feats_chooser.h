#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The feats that a save puts into the slots of one hero. Changes go into the choices at once.
class FormationSaveHeroFeatsChooser : public engine::Drawable
{
public:
    static constexpr std::int32_t LeastRows = 4;

    // The choices outlive it.
    FormationSaveHeroFeatsChooser(HeroDef& hero, FormationSaveEditData& choices, Vector2 size);
    void ClearSelected(); // what the gamepad has selected

private:
    struct Slot {
        Ref<engine::DrawableButton> Button;
        Ref<engine::Drawable> Frame; // tells how rare the feat is
        Ref<engine::UniformScaledGraphic> Icon;
    };

    std::int32_t FeatIn(std::size_t slot) const; // -1: none
    void ShowSlot(std::size_t slot);
    void Clicked(std::size_t slot);
    void Choose(std::size_t slot, HeroFeatDef* feat);

    HeroDef& hero;
    FormationSaveEditData& choices;
    std::vector<Slot> slots;
};

}
