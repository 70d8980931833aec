/*
 * Works out how many levels a click on a hero's box buys, buys them, and follows the hero on the
 * way to the next upgrade. The wanted amount is either a fixed number or the distance to that
 * upgrade. SetButtonStatesAndLevelUpText cuts it down to what gold and rules permit, and BuyLevels
 * spends the result, so a path that buys has to run the former first. UpdateLevelProgress
 * separately keeps the bar, the upgrade button, the tool tip and the tutorial flags in step with
 * the hero's level.
 */
#include "engine/ui/widgets/progress_bar.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/features/specialization_dialog.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/hero_box.h"
#include "game/hud/bottombar/hero_box_effects.h"
#include "game/hud/bottombar/hero_box_level_up_button.h"
#include "game/hud/bottombar/hero_box_upgrade_button.h"
#include "game/hud/bottombar/unbaked.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_events.h"

// The levels and upgrades that a hero's box sells.
namespace game
{

namespace
{

// The width also goes into the tool tip built by UpdateLevelProgress, so a change here alters
// both.
constexpr std::int32_t noticeWidth = 250, noticeHeight = 120;

}

// --- Levels bought by a click

void HeroBox::SetButtonStatesAndLevelUpText(Quad gold)
{
    GameRules* const rules = controller->CurrentRules();
    if (!hero || !rules)
        return;
    lastGold = gold;
    // With forceMaxLevel the amount isn't cut to the gold, so the button keeps showing the whole
    // distance to the upgrade.
    maxLevelUpAllowed = forceMaxLevel
        ? levelUpAmount
        : HeroBoxLevelUpButton::GetMaxAmountOfLevels(*rules, levelUpAmount, gold,
              Bind(this, [this](std::int32_t levels, GameRules& of) { return hero->FutureLevelCost(levels, of); }));
    // A negative MaxHeroLevel means no limit. With a limit of 50 and a hero at 47, a wish for 10
    // levels becomes 3. Above the limit the inner max gives 0 instead of a negative amount.
    if (rules->MaxHeroLevel >= 0)
        maxLevelUpAllowed = std::min(maxLevelUpAllowed, std::max(0, rules->MaxHeroLevel - hero->Level()));
    if (IsInOtherParty())
        maxLevelUpAllowed = 0;
    // No levels at all count as full too, so just a partial amount, such as 7 of 10, is marked as
    // fewer than asked for.
    levelUpButton->SetFullLevel(maxLevelUpAllowed == levelUpAmount || maxLevelUpAllowed < 1);
    levelUpButton->ShowLevels(maxLevelUpAllowed, gold);
}

void HeroBox::HeroLevelAmountEvent(ActiveCampaignData& campaign, std::int32_t amount)
{
    // Ends an earlier aim at an upgrade. AimAtNextUpgrade sets both flags again if that is still
    // the choice.
    buyUpgradeAutomatically = forceMaxLevel = false;
    if (amount == -1)
        amount = BottomBar::ChosenLevelUpAmount(*controller);
    if (amount == BottomBar::LEVEL_TO_UPGRADE) {
        AimAtNextUpgrade(true);
        return;
    }
    levelUpAmount = amount;
    SetButtonStatesAndLevelUpText(campaign.Gold());
}

void HeroBox::LevelToNextUpgradePressed(ActiveCampaignData&, bool buyUpgrade)
{
    AimAtNextUpgrade(buyUpgrade);
}

void HeroBox::AimAtNextUpgrade(bool buyUpgrade)
{
    const Unbaked changing(*this);
    const std::vector<UpgradeDef*> next = NextUpgrades();
    forceMaxLevel = !next.empty();
    levelUpAmount = 0;
    // A hero at level 0 first gets a single level, whatever the upgrade requires. Otherwise an
    // upgrade at 40 and a hero at 33 give 7, and an upgrade whose level is already reached gives
    // 0.
    if (!next.empty())
        levelUpAmount = hero->Level() == 0 ? 1 : std::max(0, next.front()->RequiredLevel - hero->Level());
    buyUpgradeAutomatically = buyUpgrade && levelUpAmount > 0;
    SetButtonStatesAndLevelUpText(controller->ActiveCampaign().Gold());
}

// Empty without a hero, so callers that find an entry may use the hero without a check of their
// own.
std::vector<UpgradeDef*> HeroBox::NextUpgrades() const
{
    return hero ? hero->GetNextUpgrades(controller->GameInstance()) : std::vector<UpgradeDef*>();
}

// --- Clicks

void HeroBox::LevelUp()
{
    if (!hero)
        return;
    // Comes before the amount is worked out, since that would be 0 here and the click would do
    // nothing.
    if (IsInOtherParty()) {
        RecallHero();
        return;
    }
    // Gold or level may differ from when the button was last drawn, so the amount and the enabled
    // state are renewed before they are relied on.
    SetButtonStatesAndLevelUpText(controller->ActiveCampaign().Gold());
    if (!levelUpButton->Button().Enabled())
        return;
    const bool reachesUpgrade = maxLevelUpAllowed == levelUpAmount; // not if the adventure limits the level
    // Told before the purchase, while nextUpgrade is still the one about to be unlocked. The first
    // level of a hero at 0 is left out, since that aim is one level and not the distance to the
    // upgrade.
    if (buyUpgradeAutomatically && reachesUpgrade && hero->Level() > 0)
        ShowUnlockedUpgradeNotification(nextUpgrade);
    BuyLevels(buyUpgradeAutomatically, forceMaxLevel);
}

void HeroBox::PressLevelUpButton()
{
    SetButtonStatesAndLevelUpText(controller->ActiveCampaign().Gold());
    LevelUpButton().Clicked();
}

void HeroBox::BuyLevels(bool obtainUpgradesToo, bool forceMax)
{
    hero->BulkLevelUp(controller->GameInstance(), maxLevelUpAllowed, true, obtainUpgradesToo, forceMax);
    // The old distance is used up by the purchase, so the next click needs a new one.
    if (buyUpgradeAutomatically)
        AimAtNextUpgrade(true);
}

bool HeroBox::IsChoosingSpecialization() const
{
    return SpecializationDialog::IsOpenFor(hero->Def());
}

void HeroBox::FamiliarClick()
{
    if (!hero || IsChoosingSpecialization())
        return;
    // An open choice of specialization stops the familiar. Otherwise an upgrade already reached
    // goes before further levels.
    const std::vector<UpgradeDef*> next = NextUpgrades();
    for (const UpgradeDef* const upgrade : next)
        if (upgrade->IsSpecialization() && hero->IsStillAtSpecialization(upgrade->RequiredLevel))
            return;
    if (!next.empty() && hero->Level() >= next.front()->RequiredLevel) {
        OnUpgradeButtonClicked();
        return;
    }
    SetButtonStatesAndLevelUpText(controller->ActiveCampaign().Gold());
    if (!levelUpButton->Button().Enabled())
        return;
    const auto [gained, needed] = hero->GetProgressToNextUpgrade(controller->GameInstance());
    // With 3 of 10 levels gained, 7 more reach the upgrade and 6 don't.
    if (maxLevelUpAllowed + gained >= needed)
        ShowUnlockedUpgradeNotification(nextUpgrade);
    BuyLevels(buyUpgradeAutomatically, false);
    hero->SetLastHeroSpecializationId();
}

void HeroBox::OnUpgradeButtonClicked()
{
    if (!hero || IsChoosingSpecialization())
        return;
    const Unbaked changing(*this);
    const std::vector<UpgradeDef*> next = NextUpgrades();
    if (next.empty() || hero->Level() < next.front()->RequiredLevel) {
        DisableUpgradeButton();
        UpdateLevelProgress(false);
        return;
    }
    UpgradeDef& first = *next.front();
    // The range includes both ends: an upgrade at 20 and a hero at 25 give 6 levels, 20 to 25.
    const bool bought
        = hero->AddUpgradesInLevelRange(first.RequiredLevel, hero->Level() - first.RequiredLevel + 1, false);
    hero->SetLastHeroSpecializationId();
    if (bought)
        ShowUnlockedUpgradeNotification(&first);
    DisableUpgradeButton();
    // Forced, because if nothing was bought, upgrade and level are unchanged, and the early return
    // would leave the button disabled.
    UpdateLevelProgress(true);
}

void HeroBox::ShowUnlockedUpgradeNotification(UpgradeDef* upgrade)
{
    UIController* const ui = controller->GameScreen().GetUIController();
    // A null upgrade is accepted, so callers can pass nextUpgrade unchecked.
    if (!ui || !HasParent() || !upgrade || upgrade->IsSpecialization())
        return;
    if (!toolTip->Active())
        toolTip->Init(toolTipData, {.reduceSpacing = true}); // for its size
    const Rect bar = progressBarMouseArea->ScreenBounds();
    ui->ShowUpgradeNotification(*upgrade, noticeWidth, noticeHeight,
        {toolTip->BackgroundWidth(), toolTip->BackgroundHeight()}, {bar.Center().x, bar.y});
}

// --- The way to the next upgrade

void HeroBox::UpdateLevelProgress(bool force)
{
    const std::vector<UpgradeDef*> next = NextUpgrades();
    if (next.empty()) {
        nextUpgrade = nullptr;
        upgradeButton->SetUpgradeButton(UpgradeType::None);
        DisableUpgradeButton();
        progressBar->UpdateBar(1, false);
        return;
    }
    // Spares the bar and the tool tip a rebuild while neither the upgrade nor the level has
    // changed.
    if (next.front() == nextUpgrade && hero->Level() == lastLevel && !force)
        return;
    nextUpgrade = next.front();
    lastLevel = hero->Level();
    const auto [gained, needed] = hero->GetProgressToNextUpgrade(controller->GameInstance());
    // Nothing needed counts as complete, which also avoids a division by zero.
    const double progress = needed > 0 ? double(gained) / needed : 1;
    progressBar->UpdateBar(progress, true);
    // Several upgrades at once are alternatives to choose from, so they show as a specialization.
    const UpgradeType type = next.size() > 1 ? UpgradeType::Specialization : nextUpgrade->Type();
    if (progress < 1)
        DisableUpgradeButton();
    else
        ShowUnlockPurchaseButton(type == UpgradeType::Specialization);
    upgradeButton->SetUpgradeButton(type);
    toolTipData.Clear();
    toolTipData.BuildFrom(next, *hero, noticeWidth);
}

void HeroBox::ShowUnlockPurchaseButton(bool specialization)
{
    SetFlag(upgradeFlagSet, "non_spec_upgrade_available"_sym, !specialization);
    SetFlag(specializationFlagSet, "spec_available"_sym, specialization);
    // The flags above are set in any case, but the glow is added just when the button goes from
    // disabled to enabled.
    if (upgradeButton->Enabled())
        return;
    upgradeButton->SetEnabled(true);
    boxEffects->AddUpgradeGlow();
}

void HeroBox::DisableUpgradeButton()
{
    SetFlag(upgradeFlagSet, "non_spec_upgrade_available"_sym, false);
    SetFlag(specializationFlagSet, "spec_available"_sym, false);
    upgradeButton->SetEnabled(false);
    boxEffects->RemoveUpgradeGlow();
}

void HeroBox::SetFlag(bool& isSet, Symbol flag, bool to)
{
    // The exchange stores the new value and yields the old one, so the tutorial hears of changes
    // and not of repeats.
    if (std::exchange(isSet, to) == to)
        return;
    if (to)
        controller->GetTutorialEvents().AddTutorialFlag(flag);
    else
        controller->GetTutorialEvents().RemoveTutorialFlag(flag);
}

}
