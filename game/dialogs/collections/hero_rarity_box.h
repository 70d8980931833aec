#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class HeroRarityBox : public engine::Drawable
{
public:
    void Init(HeroDef& hero);
    void Init(Hero& hero); // in the colour of his least item
    void SetSize(std::int32_t size);
    void MarkComplete();
};

}
