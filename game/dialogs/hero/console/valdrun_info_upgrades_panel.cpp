/*
 * Shows the upgrades on the hero's path as cards, either one for each upgrade or one for each
 * group of like ones. Fill takes the path from the hero, keeps it in both forms and gives the
 * cards a count and a maker for the form that the checkbox selects. Show fills and scrolls back to
 * the start, while Update fills again when the number of purchased upgrades has changed and leaves
 * the scroll position alone.
 */
#include "game/dialogs/hero/console/valdrun_info_upgrades_panel.h"

#include "engine/core/gamepad_button.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/hero/console/valdrun_info_cards.h"
#include "game/dialogs/hero/console/valdrun_info_group_upgrade.h"
#include "game/dialogs/hero/hero_info_level_upgrade_item.h"
#include "game/dialogs/hero/hero_info_upgrade_combined.h"
#include "game/dialogs/hero/hero_sheet_dialog.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float footHeight = 60, barHeight = 20;

}

ValdrunInfoUpgradesPanel::ValdrunInfoUpgradesPanel(const HeroSheetDialog& sheet)
    : sheet(sheet),
      cards(New<ValdrunInfoCards>(3, 4, 1.4f)),
      grouped(New<TitledCheckbox>(TitledCheckbox::TitleSide::Right))
{
    addChild(cards);
    grouped->Init(game::Text("group_upgrades"_sym, "Group Upgrades"), "Zhavarr22");
    grouped->SetGamepadButton(engine::GamepadButton::X);
    // A click goes through Show, because the two forms have different numbers of cards and the old
    // scroll position would mean nothing in the other.
    grouped->OnClick = Bind<&ValdrunInfoUpgradesPanel::Show>(this);
    addChild(grouped);
}

void ValdrunInfoUpgradesPanel::Show()
{
    Fill();
    cards->ScrollToStart();
}

void ValdrunInfoUpgradesPanel::Update(float)
{
    if (sheet.GetHero()->NumPurchasedUpgrades() != shownUpgrades)
        Fill();
}

void ValdrunInfoUpgradesPanel::Fill()
{
    // Stored before the cards are made, so that Update compares with the state they show.
    shownUpgrades = sheet.GetHero()->NumPurchasedUpgrades();
    const std::vector<UpgradeDef*> path = sheet.GetHero()->PathUpgrades(sheet.Controller().GameInstance());
    // The path is a local list, but the makers are bound to this panel and may run after Fill has
    // returned, so they index these members instead.
    upgrades.assign(path.begin(), path.end());
    groups = GroupUpgrades(path, nullptr);
    if (grouped->Selected())
        cards->SetCards(std::int32_t(groups.size()), Bind<&ValdrunInfoUpgradesPanel::MakeGroup>(this));
    else
        cards->SetCards(std::int32_t(upgrades.size()), Bind<&ValdrunInfoUpgradesPanel::MakeUpgrade>(this));
}

Ref<engine::Drawable> ValdrunInfoUpgradesPanel::MakeUpgrade(std::int32_t index, float width)
{
    const UpgradeDef& upgrade = *upgrades[std::size_t(index)];
    // The upgrade that this one builds on may not be found; the name of the specialization is then
    // left empty.
    const UpgradeDef* const needed
        = sheet.GetHero()->UpgradeById(sheet.Controller().GameInstance(), upgrade.RequiredUpgradeID);
    const auto made = New<HeroInfoLevelUpgradeItem>(width);
    made->LevelWord = game::Text("TIKKORGRIDSQUARE_LEVEL_TEXT"_sym, "Level");
    // A specialization that is not yet bought is shown as a choice that is still open. Once
    // bought, it is shown like any other upgrade.
    if (upgrade.IsSpecialization() && !upgrade.IsPurchased)
        made->InitChoice(upgrade);
    else
        made->Init(upgrade, &sheet.Controller(), nullptr, needed ? needed->SpecializationName() : "");
    return made;
}

Ref<engine::Drawable> ValdrunInfoUpgradesPanel::MakeGroup(std::int32_t index, float width)
{
    const auto made = New<HeroInfoUpgradeCombined>();
    made->SaysMax = false;
    // The index is valid only for the groups of the last Fill, which replaces them together with
    // the card count.
    made->Init(sheet.Controller(), *sheet.GetHero(), *groups[std::size_t(index)]);
    made->Layout(width, barHeight);
    return made;
}

void ValdrunInfoUpgradesPanel::Layout(std::int32_t width, std::int32_t height)
{
    const float foot = float(height) - footHeight;
    cards->Layout(width, std::int32_t(foot));
    grouped->Layout();
    // The checkbox is laid out first, as its width and height are needed to centre it. With a
    // panel of 1000 by 700 the foot starts at 640; a checkbox of 200 by 30 goes to 400 across and
    // 640 + 15 + 4 = 659 down.
    grouped->SetPosition({std::floor((float(width) - grouped->Width()) / 2),
        foot + std::floor((footHeight - grouped->Height()) / 2) + 4});
}

// --- Gamepad

engine::GamepadElements ValdrunInfoUpgradesPanel::GetAllGamepadElements() const
{
    return {};
}

bool ValdrunInfoUpgradesPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The checkbox takes the panel's buttons and the cards its axes, so nothing here needs gamepad
    // focus.
    return grouped->OnGamepadButton(button, mode);
}

bool ValdrunInfoUpgradesPanel::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return cards->OnAxis(axis, mode, stick);
}

}
