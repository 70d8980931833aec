#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class HeroIcon;

// Some heroes as icons, five in a row. The first ones stand in the lowest row.
class SwapHeroDisplay : public engine::Drawable
{
public:
    static constexpr std::size_t Most = 15; // others aren't shown

    void Init(std::span<Hero* const> heroes);
    void Layout(float width);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    std::vector<Ref<HeroIcon>> icons; // made when they are needed; the first `shown` are children
    std::size_t shown = 0;
    Vector2 size;
};

}
