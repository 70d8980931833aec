/*
 * Lists a hero's upgrades in one of two scroll windows, one row for each upgrade or one for each
 * group, and lets two checkboxes choose what is seen. Init fills both windows, lays them out and
 * leaves the choice between them to ShowWanted. Row heights come from two spare items that are
 * filled just to be measured; the windows call FillRow and FillGroup for the rows they lend. The
 * checkboxes start from the user options and write their state back when clicked.
 */
#include "game/dialogs/hero/hero_info_upgrade_list.h"

#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/hero/console/valdrun_info_group_upgrade.h"
#include "game/dialogs/hero/hero_info_level_upgrade_item.h"
#include "game/dialogs/hero/hero_info_upgrade_combined.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"
#include "game/user/account/user_options.h"

namespace game
{

namespace
{

constexpr std::int32_t upcomingCount = 4;
constexpr std::int32_t stripHeight = 29; // with the checkbox
constexpr float emptyWidth = 200, emptyY = 100;
constexpr float iconSize = 22, boxScale = 0.7f;
constexpr float groupBarHeight = 20;
constexpr Vector2 rowGap{0, 12};

}

HeroInfoUpgradeList::HeroInfoUpgradeList()
    : scrollWindow(New<Window>()),
      groupWindow(New<Groups>()),
      noUpgrades(engine::AddLabel(*this, game::Text("no_upgrades_unlocked_text"_sym, "No upgrades unlocked."),
          "Zhavarr20", {.width = emptyWidth, .align = "center"})),
      upcoming(AddToggle(
          "Icon_ValdrunShowUpcoming", "show upcoming upgrades", UserOptions::Instance().UpgradeListShowUpcoming)),
      combined(AddToggle(
          "Icon_ValdrunCombineUpgrades", "combine upgrades", UserOptions::Instance().UpgradeListCombineUpgrades)),
      upcomingTip(*upcoming),
      combinedTip(*combined),
      measured(New<HeroInfoLevelUpgradeItem>()),
      measuredGroup(New<HeroInfoUpgradeCombined>())
{
    scrollWindow->LendFromPool(Bind<&HeroInfoUpgradeList::FillRow>(this));
    groupWindow->LendFromPool(Bind<&HeroInfoUpgradeList::FillGroup>(this));
    // Index 0 puts both windows behind the label and the checkboxes that were added before them.
    addChildAt(scrollWindow, 0);
    addChildAt(groupWindow, 0);
    upcoming->OnClick = Bind<&HeroInfoUpgradeList::ToggleUpcoming>(this);
    combined->OnClick = Bind<&HeroInfoUpgradeList::ToggleCombined>(this);
    upcomingTip.HasArrow = combinedTip.HasArrow = true;
    upcomingTip.SetText(game::Text("show_upcoming_text"_sym, "Show Upcoming"));
    combinedTip.SetText(game::Text("combine_upgrades_text"_sym, "Combine Upgrades"));
}

// The icon is a part of it, so that both tell what they do.
Ref<TitledCheckbox> HeroInfoUpgradeList::AddToggle(std::string_view graphic, std::string_view name, bool on)
{
    const auto toggle = New<TitledCheckbox>();
    addChild(toggle);
    toggle->SetName(std::string(name));
    toggle->SetSelected(on);
    toggle->SetScale(boxScale);
    toggle->Layout();
    // Measured in the toggle's own units, which are drawn at 0.7: 26 / 0.7 is about 37.1, or 26 on
    // the outside.
    const float left = -(iconSize + 4) / boxScale, height = toggle->Height();
    const Ref<Drawable> icon = engine::AddIcon(
        *toggle, graphic, {iconSize, iconSize}, {left, std::floor((height - iconSize / boxScale) / 2)});
    // Cancels the toggle's scale, so that the icon is drawn at its plain size of 22.
    icon->SetScale(1 / boxScale);
    icon->SetMouseEnabled(false);
    icon->SetMouseChildren(false);
    engine::DrawableButton& box = toggle->CheckBox();
    // In the box's own coordinates: the area starts at the icon's left edge and ends at the right
    // edge of the box background, so a click on the icon counts as one on the box.
    box.Background().SetAdditionalMouseRect(
        Rect{left - box.X(), -box.Y(), box.X() - left + box.Background().Width(), height});
    return toggle;
}

void HeroInfoUpgradeList::Init(
    std::span<UpgradeDef* const> bought, OstvarsGameController& party, Hero& shown, ScrollTo scrollTo)
{
    controller = &party;
    hero = &shown;
    // Counts bought upgrades alone; upcoming ones don't make it true.
    hasUpgrades = !bought.empty();
    scrollWindow->Clear();
    for (UpgradeDef* const upgrade : bought)
        AddRow(*upgrade);
    // Upcoming upgrades follow the bought ones, four at most being asked for.
    if (upcoming->Selected())
        for (UpgradeDef* const upgrade : hero->GetNextXLockedUpgrades(upcomingCount))
            AddRow(*upgrade);
    AddGroups(bought);
    Layout(width, height);
    if (scrollTo == ScrollTo::Top)
        scrollWindow->SetScrollPercent(0, true);
    scrollWindow->ScrollPane().EnsureScrollPositionValid(); // the list may have become shorter
    // Visible still tells of the state before this call, since ShowWanted comes last. Groups that
    // were hidden start at the top, even when the position is to be kept.
    if (scrollTo == ScrollTo::Top || !groupWindow->Visible())
        groupWindow->SetScrollPercent(0, true);
    ShowWanted();
}

void HeroInfoUpgradeList::AddGroups(std::span<UpgradeDef* const> bought)
{
    // Beyond a choice that the player hasn't made nothing is unlocked.
    const auto choice = std::ranges::find_if(
        bought, [](const UpgradeDef* upgrade) { return upgrade->IsSpecialization() && !upgrade->IsPurchased; });
    groupWindow->Clear();
    // Takes all of the hero's path upgrades, not just the bought ones. The first unmade choice
    // goes along as the limit, or null if there is none.
    for (const Ref<ValdrunInfoGroupUpgrade>& group :
        GroupUpgrades(hero->PathUpgrades(controller->GameInstance()), choice == bought.end() ? nullptr : *choice)) {
        // Skipped, so no row has a bar that counts to zero.
        if (group->Unlocked == 0)
            continue;
        // Fills and lays out the spare row just as FillGroup does, so the height reserved here
        // fits the row shown later. The 5 is space below it.
        measuredGroup->Init(*controller, *hero, *group);
        measuredGroup->Layout(float(width), groupBarHeight);
        groupWindow->AddItem(group, width, std::int32_t(measuredGroup->Height()) + 5);
    }
}

void HeroInfoUpgradeList::ShowWanted()
{
    const bool showsGroups = combined->Selected();
    groupWindow->SetVisible(showsGroups);
    scrollWindow->SetVisible(!showsGroups && scrollWindow->ItemCount() > 0);
    upcoming->SetVisible(!showsGroups);
    // The notice belongs to the plain list, and it stays away while upcoming upgrades are asked
    // for.
    noUpgrades->SetVisible(!showsGroups && !hasUpgrades && !upcoming->Selected());
}

void HeroInfoUpgradeList::AddRow(UpgradeDef& upgrade)
{
    // The spare row is filled with the same arguments as in FillRow, so both come out equally
    // high.
    measured->Init(upgrade, controller, hero);
    scrollWindow->AddItem(&upgrade, width, std::int32_t(measured->Height()) + 2);
}

void HeroInfoUpgradeList::FillRow(HeroInfoLevelUpgradeItem& row, const Ref<UpgradeDef>& upgrade)
{
    row.Init(*upgrade, controller, hero);
}

void HeroInfoUpgradeList::FillGroup(HeroInfoUpgradeCombined& row, const Ref<ValdrunInfoGroupUpgrade>& group)
{
    row.Init(*controller, *hero, *group);
    row.Layout(float(width), groupBarHeight);
}

void HeroInfoUpgradeList::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    width = toWidth;
    height = toHeight;
    // The strip at the bottom is kept free for the checkboxes: a height of 400 leaves 371 for
    // either window.
    scrollWindow->Layout(width, height - stripHeight, 1, rowGap);
    groupWindow->Layout(width, height - stripHeight, 1, rowGap);
    noUpgrades->SetPosition({std::floor((float(width) - emptyWidth) / 2), emptyY});

    const float middle = float(height) - float(stripHeight) / 2;
    float x = float(width) - 36;
    // From right to left: at width 400 the combine box stands at 364 and the upcoming one at 299.
    // The height is scaled because the toggle is drawn at 0.7.
    for (TitledCheckbox* const toggle : {combined.Get(), upcoming.Get()}) {
        toggle->SetPosition({x, std::floor(middle - toggle->Height() * boxScale / 2)});
        x -= 65;
    }
}

void HeroInfoUpgradeList::ToggleUpcoming()
{
    UserOptions::Instance().UpgradeListShowUpcoming = upcoming->Selected();
    // Before the first Init there is no hero to list, so just the option is stored.
    if (hero)
        Refresh();
}

void HeroInfoUpgradeList::Refresh()
{
    // Fetches the bought upgrades anew and keeps the scroll position. Needs an earlier Init for
    // the hero and controller.
    Init(hero->GetPurchasedUpgrades(controller->GameInstance()), *controller, *hero, ScrollTo::Same);
}

void HeroInfoUpgradeList::ToggleCombined()
{
    UserOptions::Instance().UpgradeListCombineUpgrades = combined->Selected();
    // No refill is needed, because Init fills both windows whichever is shown.
    ShowWanted();
}

}
