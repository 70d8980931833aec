/*
 * Draws a hero's portrait in a bordered box and writes the tooltip only when it is about to show,
 * from the definition that Init has stored.
 */
#include "game/dialogs/timegate/hero_icon.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr float border = 2;

}

HeroIcon::HeroIcon()
    : background(engine::AddPanel(*this, "ContainerBox1_NoShadow")),
      portrait(engine::AddIcon(*this, "", {1, 1}, {border, border})),
      tip(*background)
{
    // The tooltip hangs on the background, which the portrait covers; it must let the pointer
    // through.
    portrait->SetMouseEnabled(false);
    tip.OnShow = Bind<&HeroIcon::Describe>(this);
}

void HeroIcon::Init(const Hero& shown)
{
    hero = &shown.Def();
    portrait->SetGraphicByID(hero->PortraitGraphic);
}

void HeroIcon::Layout(float side)
{
    background->SetWidth(side);
    background->SetHeight(side);
    // A side of 36 leaves a portrait of 32.
    portrait->SetSize(side - 2 * border, side - 2 * border);
}

void HeroIcon::Describe(ToolTipData& toolTip)
{
    toolTip.BuildFrom(*hero);
}

bool HeroIcon::OnGamepadSelectionChanged(bool selected)
{
    if (selected)
        tip.Show();
    else
        tip.Hide();
    return true; // the usual highlight would make the hero pale
}

}
