#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class LevelUpAmountButton : public engine::Drawable
{
public:
    engine::DrawableButton& LevelUpButton();
    BottomBarTopPiece& LevelUpBackground();
    void SetLevelUpAmount(std::int32_t);
    void SetToUpgrade();
};

}
