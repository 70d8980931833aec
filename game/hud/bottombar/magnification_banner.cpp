/*
 * A clickable icon that grows by 4 while the pointer is over it and can carry a mark near its
 * lower edge. Each height, at the start or from the tween, goes through SetIconHeight, which moves
 * the mark along with the edge.
 */
#include "game/hud/bottombar/magnification_banner.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float markSize = 24, markPadding = 4;

}

MagnificationBanner::MagnificationBanner()
    : icon(engine::AddGraphic(*this, "BottomBar_HeroDetailsButton")),
      featSlotAvailableIcon(New<engine::UniformScaledGraphic>("Shop2Exclamation", markSize, markSize)),
      originalHeight(icon->Height())
{
    icon->SetNineRect({0.2f, 0.15f, 0.8f, 0.25f});
    icon->gotoAndStop(1);
    icon->Events().MouseClick.Add(Bind<&MagnificationBanner::Clicked>(this));
    icon->Events().MouseEnter.Add(Bind<&MagnificationBanner::MouseEntered>(this));
    icon->Events().MouseExit.Add(Bind<&MagnificationBanner::MouseLeft>(this));
    // The mark lies over the icon and would otherwise catch its clicks and hover.
    featSlotAvailableIcon->SetMouseEnabled(false);
    featSlotAvailableIcon->SetMouseChildren(false);
    featSlotAvailableIcon->SetX((icon->Width() - markSize) / 2 + 1);
    SetIconHeight(originalHeight);
}

void MagnificationBanner::ShowFeatSlotAvailableIcon(bool show)
{
    if (show)
        addChild(featSlotAvailableIcon);
    else
        featSlotAvailableIcon->RemoveFromParent();
}

void MagnificationBanner::GrowTo(float height)
{
    // Starts from the present height, so a pointer that leaves halfway causes no jump.
    iconGrow.Init(
        Bind<&MagnificationBanner::SetIconHeight>(this), engine::SimpleTween::EaseLinear, icon->Height(), height, 0.1f);
}

void MagnificationBanner::SetIconHeight(float height)
{
    icon->SetHeight(height);
    // Keeps the mark 4 above the lower edge: a height of 60 puts it at 32.
    featSlotAvailableIcon->SetY(height - markPadding - markSize);
}

}
