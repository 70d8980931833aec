#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class HeroIcon;

// Heroes as a row of icons, with arrows where they don't all fit.
class SwapHeroDisplayScroll : public engine::Drawable
{
public:
    static constexpr float FixedHeight = 36;

    SwapHeroDisplayScroll();
    void Init(std::span<Hero* const> heroes); // after Layout
    void Layout(float width);

private:
    void FillIcon(HeroIcon& icon, Hero* const& hero);
    void Step(bool right);
    void Scrolled();

    Ref<engine::ScrollWindow<Hero*, HeroIcon>> heroIcons;
    Ref<engine::LeftRightButtons> arrows;
    Rect area; // between them
};

}
