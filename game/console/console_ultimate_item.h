#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class ConsoleUltimateItem : public engine::Drawable
{
public:
    Rect GetCurrRect() const;
    engine::Drawable& AttackIcon() const;
};

}
