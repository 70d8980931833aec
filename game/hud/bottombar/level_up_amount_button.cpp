/*
 * A button that shows either an amount such as "x10" or an upgrade icon. SetLevelUpAmount and
 * SetToUpgrade switch between the two, and each undoes what the other shows: one hides the icon,
 * the other empties the text.
 */
#include "game/hud/bottombar/level_up_amount_button.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/hud/bottombar/bottom_bar_top_piece.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr std::int32_t buttonWidth = 40;

}

LevelUpAmountButton::LevelUpAmountButton()
    : background(New<BottomBarTopPiece>()),
      button(engine::AddButton(*this, "Button_SimpleBlue", "", {buttonWidth, 40}, {15, -15})),
      upgradeIcon(New<engine::Drawable>())
{
    SetName("level-up amount");
    addChildAt(background, 0);
    background->Layout(buttonWidth + 16, 35);
    // The tinted copy goes in first and lies 2 to the right and down, so it shows as a shadow
    // under the icon.
    const Ref<engine::Drawable> shadow = engine::AddGraphic(*upgradeIcon, "Icon_ValdrunCombineUpgrades", {2, 2});
    shadow->SetTint(UIConstants::ButtonColors::BlueShadow);
    engine::AddGraphic(*upgradeIcon, "Icon_ValdrunCombineUpgrades");
    // The icon covers part of the button and must not take the pointer from it.
    upgradeIcon->SetMouseEnabled(false);
    upgradeIcon->SetMouseChildren(false);
    upgradeIcon->SetScale(0.9f);
    upgradeIcon->SetVisible(false);
    button->addChild(upgradeIcon);
}

void LevelUpAmountButton::SetLevelUpAmount(std::int32_t amount)
{
    upgradeIcon->SetVisible(false);
    button->SetUseDropShadow(true);
    button->SetDropShadowTint(UIConstants::ButtonColors::BlueShadow);
    // Three digits need the smaller font: 99 still gets the larger one, 100 doesn't.
    button->SetButtonText(base::Concat("x", amount), amount > 99 ? "Zhavarr11" : "Zhavarr16");
}

void LevelUpAmountButton::SetToUpgrade()
{
    upgradeIcon->SetVisible(true);
    upgradeIcon->SetPosition(button->Background().Size() / 2 - upgradeIcon->GetScaledBounds().Center() - Vector2{0, 2});
    button->SetButtonText("", "Zhavarr14");
}

}
