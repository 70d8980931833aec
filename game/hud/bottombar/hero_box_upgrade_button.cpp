/*
 * Draws the upgrade button from a background and an icon that both depend on the kind of upgrade,
 * and places the icon again whenever its graphic or the button's size changes.
 */
#include "game/hud/bottombar/hero_box_upgrade_button.h"

#include "engine/ui/kit.h"
#include "game/defs/heroes/upgrade_def.h"

namespace game
{

HeroBoxUpgradeButton::HeroBoxUpgradeButton()
    : button(engine::AddButton(*this, "Button_UpgradeTaunt", "", {38, 48})),
      icon(engine::AddGraphic(*this, "Icon_Taunt"))
{
    button->SetMinimumClickRegionSize(8);
    button->RepeatOnHold = true;
    button->OnClick = Bind<&HeroBoxUpgradeButton::Clicked>(this);
    // The icon lies over the button and would otherwise take its clicks.
    icon->SetMouseEnabled(false);
    icon->OnGraphicLoaded.Add(Bind<&HeroBoxUpgradeButton::PlaceIcon>(this));
}

void HeroBoxUpgradeButton::SetUpgradeButton(UpgradeType type)
{
    const UpgradeTypeData& look = UpgradeDef::GetUpgradeTypeDataByUpgradeType(type);
    // Comparing the names first avoids loading a graphic that is already shown.
    if (button->BackgroundGraphicName() != look.ButtonGraphicName)
        button->SetBackgroundGraphic(look.ButtonGraphicName);
    if (icon->GraphicName() != look.IconGraphicName)
        icon->LoadFromGraphicName(look.IconGraphicName);
    PlaceIcon();
}

void HeroBoxUpgradeButton::SetEnabled(bool to)
{
    button->SetEnabled(to);
    icon->SetGreyscale(!to);
}

void HeroBoxUpgradeButton::Layout(std::int32_t width, std::int32_t height)
{
    button->SetDimensions(width, height);
    PlaceIcon();
}

void HeroBoxUpgradeButton::PlaceIcon()
{
    const Vector2 size = button->Background().Size();
    // Measured at full size, or the scale of an earlier call would distort the result.
    icon->SetScale(1);
    const Rect bounds = icon->GetBounds();
    if (bounds.width <= 0)
        return; // until it is loaded
    // A button 38 wide leaves 30, so an icon 60 wide is halved, while one of 20 keeps its size.
    const float scale = std::min((std::trunc(size.x) - 8) / bounds.width, 1.f);
    icon->SetScale(scale);
    icon->SetPosition(size / 2 - Vector2{1, 2} - bounds.Center() * scale);
}

}
