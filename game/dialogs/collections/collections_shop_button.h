#pragma once

#include "engine/display/drawable_button.h"
#include "game/names.h"

namespace game
{

// On the tile of something that the shop sells.
class CollectionsShopButton : public engine::DrawableButton
{
public:
    CollectionsShopButton();
};

}
