/*
 * Keeps the campaign and whether the panel is shown, and adds the panel to its parent's front or
 * takes it out again.
 */
#include "game/hud/bottombar/bottom_bar_panel.h"

namespace game
{

BottomBarPanel::BottomBarPanel(OstvarsGameController* controller) : gameController(controller) { }

void BottomBarPanel::Init(ActiveCampaignData& campaign)
{
    activeCampaignData = &campaign;
}

void BottomBarPanel::Show(engine::Drawable& parent)
{
    parent.addChild(this);
    parent.setChildIndex(this, -1);
    shown = true;
}

void BottomBarPanel::Hide()
{
    shown = false;
    RemoveFromParent();
}

}
