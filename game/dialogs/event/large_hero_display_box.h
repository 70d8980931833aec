#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// A card on which a hero stands, with his name, calling and health.
class LargeHeroDisplayBox : public engine::Drawable
{
public:
    static constexpr Vector2 FixedSize{230, 335};

    LargeHeroDisplayBox();
    void Init(Hero& hero);

private:
    Ref<engine::Drawable> figure;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> calling;
    Ref<engine::Drawable> alignment;
    Ref<engine::Drawable> health;
};

}
