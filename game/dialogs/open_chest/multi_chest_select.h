#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A button that goes through the numbers of chests to open at once. Nothing in the game makes one yet.
class MultiChestSelect : public engine::Drawable
{
public:
    MultiChestSelect();
    std::int32_t Multiplier() const { return multiplier; }
    Callback<void(std::int32_t multiplier)> NewMultiplier;

private:
    void MultiplierClicked();
    void ShowMultiplier();

    Ref<engine::DrawableButton> timesButton;
    std::int32_t multiplier = 1;
};

}
