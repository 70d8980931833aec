/*
 * Fills one page of the hero sheet from the hero that the sheet currently shows: cards of
 * formation abilities on the left with tips below them, and attacks and specializations on the
 * right. Ability data goes from the hero into the generator, which groups and sorts it, and then
 * card by card through MakeAbility into descriptions. Show starts the listeners and timers and
 * Hide ends them, so the two belong in pairs. In between, Update compares the upgrade count and
 * two dirty flags and rebuilds what has changed.
 */
#include "game/dialogs/hero/console/valdrun_info_status_panel.h"

#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_look.h"
#include "game/dialogs/hero/console/valdrun_info_cards.h"
#include "game/dialogs/hero/console/valdrun_info_specialization_display.h"
#include "game/dialogs/hero/formation_description.h"
#include "game/dialogs/hero/hero_info_damage_box.h"
#include "game/dialogs/hero/hero_sheet_dialog.h"
#include "game/game_text.h"
#include "game/hud/notices/upgrade_tip.h"

namespace game
{

using Category = FormationAbilityDescriptionContentGenerator::CategoryType;

namespace
{

constexpr float titleHeight = 44, gap = 12;
constexpr float rightWidth = 340, attacksHeight = 440, attackScale = 1.25f;
// Sizes with a scale in them are in the panel's own units: a tip 85 high takes up about 119 once
// it is scaled by 1.4.
constexpr float tipScale = 1.4f, tipHeight = 85 * tipScale;
constexpr Vector2 toggleSize{420, 40};

// Reports the box height of the description as the height of the node, so that code which handles
// the card as a plain Drawable gets the height of its text.
class Ability : public FormationDescription
{
public:
    float Height() const override { return BoxHeight(); }
};

}

ValdrunInfoStatusPanel::ValdrunInfoStatusPanel(const HeroSheetDialog& sheet)
    : sheet(sheet),
      abilitiesTitle(ConsoleLook::AddSectionTitle(
          *this, game::Text("active_formation_abilities"_sym, "Active Formation Abilities"))),
      tipsTitle(ConsoleLook::AddSectionTitle(*this, game::Text("valdrun_tips"_sym, "Valdrun Tips"))),
      toggle(engine::AddButton(*this, "Button_SimpleGreen", " ", toggleSize)),
      abilities(New<ValdrunInfoCards>(2, 2, 1.5f)),
      attacks(New<HeroInfoDamageBox>()),
      specializations(New<ValdrunInfoSpecializationDisplay>())
{
    toggle->SetConsoleButton(engine::GamepadButton::X);
    toggle->OnClick = Bind<&ValdrunInfoStatusPanel::ToggleAbilities>(this);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{abilities, attacks, specializations})
        addChild(part);
    for (Ref<UpgradeTip>& tip : tips) {
        tip = New<UpgradeTip>();
        tip->SetScale(tipScale);
        addChild(tip);
    }
    attacks->SetScale(attackScale);
}

void ValdrunInfoStatusPanel::Show()
{
    Hero& hero = *sheet.GetHero();
    // Init marks the generator dirty, so the GenerateItems that follows does collect anew. It must
    // come before ShowAbilities, which reads the sorted lists.
    generator.Init(sheet.Controller(), hero);
    generator.GenerateItems();
    ShowAbilities();
    abilities->ScrollToStart();
    attacks->Init(sheet.Controller(), hero);
    attacks->AddListeners();
    ShowUpgrades();
}

// Remembers the upgrade count first, so that Update does not come here again until the count
// changes. With one choice, the first tip is filled and the second is hidden without being
// touched; choices beyond the number of tips are not shown.
void ValdrunInfoStatusPanel::ShowUpgrades()
{
    Hero& hero = *sheet.GetHero();
    shownUpgrades = hero.NumPurchasedUpgrades();
    const std::vector<UpgradeTip::Choice> choices = UpgradeTip::ChoicesOf(hero, sheet.Controller().GameInstance());
    for (std::size_t i = 0; i < tips.size(); ++i) {
        tips[i]->SetVisible(i < choices.size());
        if (i < choices.size())
            tips[i]->Init(*choices[i].Upgrade, &hero, choices[i].Specialization, choices[i].DependsOnPreviousSection);
    }
    specializations->Init(hero);
}

// Lets go of the hero. The cards are emptied along with the generator, because MakeAbility would
// otherwise use an index into lists that no longer have entries.
void ValdrunInfoStatusPanel::Hide()
{
    generator.Clear();
    abilities->SetCards(0, {});
    attacks->RemoveListeners();
    specializations->StopTimers();
}

void ValdrunInfoStatusPanel::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    const float left = float(width) - rightWidth - 2 * gap;
    // Works upwards from the bottom edge. With a height of 800 the tips start at 681, their title
    // at 637 and the toggle at 585, which leaves the abilities 529 between their title and the
    // toggle.
    const float tipsY = float(height) - tipHeight, toggleY = tipsY - titleHeight - gap - toggleSize.y;
    abilities->SetY(titleHeight);
    abilities->Layout(std::int32_t(left), std::int32_t(toggleY - gap - titleHeight));
    toggle->SetPosition({std::floor((left - toggleSize.x) / 2), toggleY});
    tipsTitle->SetY(tipsY - titleHeight);
    const float tipWidth = std::floor((left - gap) / 2);
    for (std::size_t i = 0; i < tips.size(); ++i) {
        tips[i]->SetPosition({float(i) * (tipWidth + gap), tipsY});
        // The tips are laid out in units before scaling, hence the division. With a panel width of
        // 1200, left is 836 and each tip gets 412 on screen, so 294 inside; the second one starts
        // at 424.
        tips[i]->Layout(std::int32_t(tipWidth / tipScale), -1);
    }
    const float right = float(width) - rightWidth;
    attacks->SetX(right);
    attacks->Layout(std::int32_t(rightWidth / attackScale), std::int32_t(attacksHeight / attackScale));
    specializations->SetPosition({right, attacksHeight + gap});
    specializations->Layout(std::int32_t(rightWidth), height - std::int32_t(attacksHeight + gap));
}

// --- Formation abilities

void ValdrunInfoStatusPanel::ToggleAbilities()
{
    category = category == Category::Outgoing ? Category::Incoming : Category::Outgoing;
    ShowAbilities();
    abilities->ScrollToStart();
}

void ValdrunInfoStatusPanel::ShowAbilities()
{
    // The button names the category that a click would bring, not the one on show.
    toggle->SetButtonText(category == Category::Outgoing
            ? game::Text("show_incoming_formation_abilities"_sym, "Show Incoming Formation Abilities")
            : game::Text("show_outgoing_formation_abilities"_sym, "Show Outgoing Formation Abilities"),
        "Zhavarr18");
    // Count and MakeAbility both read the list of the current category, so the cards must be set
    // again after each change of category or of the generator's lists.
    abilities->SetCards(
        std::int32_t(generator.GetSortedItems(category).size()), Bind<&ValdrunInfoStatusPanel::MakeAbility>(this));
}

Ref<engine::Drawable> ValdrunInfoStatusPanel::MakeAbility(std::int32_t index, float width)
{
    const auto ability = New<Ability>();
    // Passing HeightChanged is also what makes the description listen for new texts; without a
    // callback it would stay as it was first written.
    ability->Init(generator.GetSortedItems(category)[std::size_t(index)], category, sheet.Controller(),
        *sheet.GetHero(), std::int32_t(width), Bind<&ValdrunInfoStatusPanel::HeightChanged>(this));
    return ability;
}

void ValdrunInfoStatusPanel::Update(float)
{
    // Tips and specializations depend on purchases. The new texts may need other places, so the
    // last size is laid out again.
    if (sheet.GetHero()->NumPurchasedUpgrades() != shownUpgrades) {
        ShowUpgrades();
        Layout(std::int32_t(size.x), std::int32_t(size.y));
    }
    // A description that changes its height only sets a flag, and the rebuild waits until here.
    // Replacing the cards at once would do so while one of them is still inside its own update.
    // The scroll position is not reset here, unlike in Show and ToggleAbilities.
    if (!generator.AreItemsDirty() && !std::exchange(heightsChanged, false))
        return;
    generator.GenerateItems();
    ShowAbilities();
}

// --- Gamepad

engine::GamepadElements ValdrunInfoStatusPanel::GetAllGamepadElements() const
{
    return {};
}

bool ValdrunInfoStatusPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return toggle->OnGamepadButton(button, mode);
}

bool ValdrunInfoStatusPanel::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return abilities->OnAxis(axis, mode, stick);
}

}
