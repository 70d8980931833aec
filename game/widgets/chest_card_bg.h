#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ChestCardBG : public engine::Drawable
{
public:
    void Init(Rarity, Shininess, bool isFeat);
    static const Color& GetRarityColor(Rarity);
    static const Color& GetRarityBorderColor(Rarity);
    static const Color& GetShininessColor(Shininess);
};

}
