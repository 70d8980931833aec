#pragma once

#include "engine/display/node/drawable.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The choice of how many levels one click buys, above the bottom bar, which owns the choice.
class LevelUpAmountButton : public engine::Drawable
{
public:
    LevelUpAmountButton();
    engine::DrawableButton& LevelUpButton() const { return *button; }
    BottomBarTopPiece& LevelUpBackground() const { return *background; }
    void SetLevelUpAmount(std::int32_t);
    void SetToUpgrade(); // as many as the next upgrade needs

private:
    Ref<BottomBarTopPiece> background;
    Ref<engine::DrawableButton> button;
    Ref<engine::Drawable> upgradeIcon;
};

}
