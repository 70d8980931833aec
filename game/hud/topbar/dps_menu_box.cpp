/*
 * Assembles the box of the top bar: the figures above, the row of menu buttons below, and a column
 * that slides out from behind. Calls for the campaign and the objective are handed on to the part
 * concerned. The menu and the column don't know each other; callbacks set in the constructor join
 * them, so a click on the button toggles the column and its closing is reported back.
 */
#include "game/hud/topbar/dps_menu_box.h"

#include "engine/display/drawable_button.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/kit.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/hud/topbar/dps_box_menu.h"
#include "game/hud/topbar/dps_box_sub_menu.h"
#include "game/hud/topbar/dps_display.h"

namespace game
{

namespace
{

// Shares of the height, which together make the whole.
constexpr float upperPart = 100.f / 168, lowerPart = 68.f / 168;

}

// Registers for baking and for the pointer. The other constructor, which takes a ready display,
// does neither.
DPSMenuBox::DPSMenuBox(OstvarsGameController& controller) : DPSMenuBox(controller, New<DpsDisplay>(controller))
{
    AddUIBakeHandler();
    engine::MouseUpdater::Instance().MouseMove.Add(Bind<&DPSMenuBox::PointerMoved>(this));
}

DPSMenuBox::DPSMenuBox(OstvarsGameController& controller, Ref<DpsDisplay> shown)
    : display(std::move(shown)),
      menu(New<DPSBoxMenu>(controller)),
      subMenu(New<DPSBoxSubMenu>(controller))
{
    SetName("DPS menu box");
    // Added before the panels, so that the column slides out from behind them.
    addChild(subMenu);
    upperPanel = engine::AddPanel(*this, "DPSBar_BGTop");
    lowerPanel = engine::AddPanel(*this, "DPSBar_BGBottom");
    addChild(display);
    addChild(menu);
    leftFlair = engine::AddGraphic(*this, "BorderFlair_3");
    rightFlair = engine::AddGraphic(*this, "BorderFlair_3");
    rightFlair->SetScaleX(-1);
    leftFlair->SetMouseEnabled(false);
    rightFlair->SetMouseEnabled(false);
    menu->OnSubMenuClicked = Bind<&DPSMenuBox::SubMenuClicked>(this);
    menu->IsSubMenuOpen = Bind<&DPSMenuBox::SubMenuOpen>(this);
    subMenu->OnClosed = Bind<&DPSBoxMenu::SubMenuClosed>(menu.Get());
}

void DPSMenuBox::Init(ActiveCampaignData& campaign)
{
    menu->Init(campaign);
    display->Init(campaign);
}

void DPSMenuBox::UpdateDisplay(ActiveCampaignData* campaign)
{
    display->UpdateDisplay(campaign);
}

void DPSMenuBox::UpdateObjective(AdventureDef* objective)
{
    menu->UpdateObjective(objective);
}

void DPSMenuBox::Layout(std::int32_t width, std::int32_t height)
{
    IncrementUnbakeableComponents();
    // Both parts are rounded down: a height of 120 gives 71 and 48.
    const auto upper = std::int32_t(float(height) * upperPart), lower = std::int32_t(float(height) * lowerPart);
    upperPanel->SetWidth(float(width));
    upperPanel->SetHeight(float(upper));
    lowerPanel->SetWidth(float(width));
    lowerPanel->SetHeight(float(lower));
    lowerPanel->SetY(float(upper));
    display->Layout(width, upper);
    menu->SetPosition({0, float(upper + 4)});
    menu->Layout(width, lower - 17);
    // Read after the menu's layout, which arranges the button; the column takes its button size
    // from it.
    const engine::DrawableButton& button = menu->SubMenuButton();
    const float size = button.Background().Width();
    subMenu->Layout(std::int32_t(size));
    // Centered under the button: with a button of 40 the column is 52 wide and starts 6 further
    // left, so its own buttons line up with it.
    subMenu->SetPosition({menu->X() + button.X() + (size - subMenu->PanelSize().x) / 2, float(upper + lower - 8)});
    leftFlair->SetPosition({-3, float(upper - 23)});
    rightFlair->SetPosition({float(width + 1), float(upper - 23)});
    DecrementUnbakeableComponents();
}

// While the pointer is over it, things change too often for a baked picture.
void DPSMenuBox::PointerMoved(Vector2 position)
{
    const bool isOver = ScreenBounds().Contains(position);
    // Acts only when the pointer enters or leaves, not on each movement.
    if (std::exchange(mouseOver, isOver) != isOver)
        AllowUIBake(!isOver);
}

void DPSMenuBox::AllowBaking()
{
    AllowUIBake(true);
}

bool DPSMenuBox::SubMenuOpen() const
{
    return subMenu->Showing();
}

bool DPSMenuBox::HideSubMenu()
{
    // Read first, because Hide clears it at once, before the slide ends.
    const bool wasOpen = subMenu->Showing();
    subMenu->Hide();
    return wasOpen;
}

void DPSMenuBox::SubMenuClicked()
{
    // While the column is still closing it no longer counts as showing, and Show ignores the
    // click.
    if (subMenu->Showing())
        subMenu->Hide();
    else
        subMenu->Show();
}

}
