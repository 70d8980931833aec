/*
 * Shows an upgrade as a square button that looks different when it is bought, payable or out of
 * reach. Two buttons lie on the same spot, and Init shows the one that fits IsPurchased; both lead
 * to Clicked. Init must come first, because SetPurchaseButtonState and the clicks use the upgrade
 * it stores. The glow's visibility drives its tween through the Activated and Deactivated events,
 * so nothing else has to start or stop it.
 */
#include "game/dialogs/hero/hero_upgrade_button_large.h"

#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"

#include <numbers>

namespace game
{

namespace
{

// With a size of 64, half is 32 and the picture 60, and the square reaches from -32 to 32 round
// the origin.
constexpr float half = HeroUpgradeButtonLarge::FixedSize / 2, inset = 2, pictureSize = 2 * (half - inset);
constexpr float pictureUpScale = 10;
constexpr Vector2 corner{-half, -half}, full{2 * half, 2 * half};
constexpr std::int32_t boughtFrame = 2, glowFrame = 2;
constexpr float doubleClickSeconds = 0.5f, pulseSeconds = 2;
constexpr float round = 2 * std::numbers::pi_v<float>;

}

HeroUpgradeButtonLarge::HeroUpgradeButtonLarge(OstvarsGameController& controller, std::string_view alternateBackground)
    : purchaseButton(engine::AddButton(*this, "UIPhone_GenericGreenButton", "", full, corner)),
      bought(engine::AddButton(
          *this, alternateBackground.empty() ? "HeroUpgradeBGShapes" : alternateBackground, "", full, corner)),
      glow(engine::AddPanel(*this, "UIPhone_GenericGreenButton", {corner.x, corner.y, full.x, full.y})),
      picture(engine::AddIcon(*this, "", {pictureSize, pictureSize}, corner + Vector2{inset, inset})),
      controller(controller)
{
    picture->SetSize(pictureSize, pictureSize, pictureUpScale);
    purchaseButton->OnClick = Bind<&HeroUpgradeButtonLarge::Clicked>(this);
    bought->OnClick = Bind<&HeroUpgradeButtonLarge::Clicked>(this);
    bought->NormalFrame = bought->HoverFrame = bought->DisabledFrame = boughtFrame;
    bought->Background().gotoAndStop(boughtFrame);
    glow->gotoAndStop(glowFrame);
    glow->SetAdditive(true);
    glow->SetVisible(false);
    glow->Events().Activated.Add(Bind<&HeroUpgradeButtonLarge::StartGlow>(this));
    glow->Events().Deactivated.Add(Bind<&HeroUpgradeButtonLarge::StopGlow>(this));
    // Both lie above the buttons and would otherwise take the mouse from them.
    for (Drawable* const part : std::initializer_list<Drawable*>{glow, picture}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
}

void HeroUpgradeButtonLarge::Init(Hero&, UpgradeDef& shown)
{
    upgrade = &shown;
    picture->SetGraphicByID(upgrade->Graphic);
    purchaseButton->SetVisible(!upgrade->IsPurchased);
    bought->SetVisible(upgrade->IsPurchased);
    // Only hides it: whether an upgrade that isn't bought glows is settled in
    // SetPurchaseButtonState.
    if (upgrade->IsPurchased)
        glow->SetVisible(false);
}

void HeroUpgradeButtonLarge::SetPurchaseButtonState(double gold)
{
    ActiveCampaignData* const campaign = &controller.ActiveCampaign();
    const bool hasLevel = upgrade->MeetsRequiredLevel(campaign);
    const bool canPay = hasLevel && gold >= upgrade->GetFinalCost(campaign);
    // The button turns grey without the level or the gold, the picture only without the level, so
    // a hero who is merely short of gold still sees it in colour.
    purchaseButton->Background().SetGreyscale(!canPay);
    picture->SetGreyscale(!upgrade->IsPurchased && !hasLevel);
    glow->SetVisible(canPay && !upgrade->IsPurchased);
}

// --- The glow rises and falls, and rests as long. It runs only while it is seen.

void HeroUpgradeButtonLarge::StartGlow()
{
    glowTween.Loop = true;
    glowTween.Init(
        Bind<&HeroUpgradeButtonLarge::ShowGlow>(this), engine::SimpleTween::EaseLinear, 0, round, pulseSeconds);
    ShowGlow(0);
}

void HeroUpgradeButtonLarge::ShowGlow(float phase)
{
    // The sine is above 0 for the first half of the round and cut off at 0 for the second: one
    // second of light, one of rest.
    glow->SetAlpha(std::max(std::sin(phase), 0.f));
}

// --- Clicks

void HeroUpgradeButtonLarge::Clicked()
{
    if (nextClickDouble)
        return DoubleClicked();
    // The timer isn't started again by further clicks, so the half second counts from the first
    // one. Clicks at 0, 0.3, 0.4 and 0.6 seconds give one OnClick, two OnDoubleClick and another
    // OnClick.
    nextClickDouble = true;
    clickTimer.Start(doubleClickSeconds, Bind<&HeroUpgradeButtonLarge::EndDoubleClick>(this), engine::Repeat::Once,
        engine::FrameTime::Real);
    OnClick(*upgrade);
}

void HeroUpgradeButtonLarge::DoubleClicked()
{
    OnDoubleClick(*upgrade);
}

}
