#include "game/dialogs/hero/hero_info_upgrade_list.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero/hero_info_level_upgrade_item.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"
#include "game/user/account/user_options.h"
#include "game/widgets/tool_tip_look.h"

namespace game
{

namespace
{

using Rows = engine::SharedPool<HeroInfoLevelUpgradeItem>;

constexpr std::int32_t upcomingCount = 4;
constexpr std::int32_t stripHeight = 29; // with the checkbox
constexpr float emptyWidth = 200, emptyY = 100;
constexpr float iconSize = 22, boxScale = 0.7f;
constexpr Vector2 rowGap{0, 12};

}

HeroInfoUpgradeList::HeroInfoUpgradeList()
    : scrollWindow(New<Window>()),
      noUpgrades(engine::AddLabel(*this, game::Text("no_upgrades_unlocked_text"_sym, "No upgrades unlocked."),
          "Zhavarr20", {.width = emptyWidth, .align = "center"})),
      upcomingIcon(engine::AddIcon(*this, "Icon_ValdrunShowUpcoming", {iconSize, iconSize})),
      upcoming(New<TitledCheckbox>()),
      measured(New<HeroInfoLevelUpgradeItem>())
{
    scrollWindow->DisplayItemSource = Bind<&HeroInfoUpgradeList::GetListItem>(this);
    scrollWindow->DisplayItemReturn = Bind<&HeroInfoUpgradeList::ReturnListItem>(this);
    addChildAt(scrollWindow, 0);
    addChild(upcoming);
    upcoming->SetName("show upcoming upgrades");
    upcoming->SetSelected(UserOptions::Instance().UpgradeListShowUpcoming);
    upcoming->OnClick = Bind<&HeroInfoUpgradeList::ToggleUpcoming>(this);
    upcoming->SetScale(boxScale);
    upcomingIcon->Events().MouseEnter.Add(Bind<&HeroInfoUpgradeList::ShowUpcomingToolTip>(this));
    upcomingIcon->Events().MouseExit.Add(Bind<&HeroInfoUpgradeList::HideToolTip>(this));
    upcomingIcon->Events().MouseClick.Add(Bind<&TitledCheckbox::Clicked>(upcoming));
}

void HeroInfoUpgradeList::Init(
    std::span<UpgradeDef* const> bought, OstvarsGameController& party, Hero& shown, ScrollTo scrollTo)
{
    controller = &party;
    hero = &shown;
    const bool showsUpcoming = upcoming->Selected();
    scrollWindow->Clear();
    for (UpgradeDef* const upgrade : bought)
        AddRow(*upgrade);
    if (showsUpcoming)
        for (UpgradeDef* const upgrade : hero->GetNextXLockedUpgrades(upcomingCount))
            AddRow(*upgrade);
    noUpgrades->SetVisible(bought.empty() && !showsUpcoming);
    Layout(width, height);
    if (scrollTo == ScrollTo::Top)
        scrollWindow->SetScrollPercent(0, true);
    scrollWindow->ScrollPane().EnsureScrollPositionValid(); // there may be fewer
}

void HeroInfoUpgradeList::AddRow(UpgradeDef& upgrade)
{
    measured->Init(upgrade, controller, *hero);
    scrollWindow->AddItem(&upgrade, width, std::int32_t(measured->Height()) + 2);
}

Ref<HeroInfoLevelUpgradeItem> HeroInfoUpgradeList::GetListItem(const Ref<UpgradeDef>& upgrade)
{
    const Ref<HeroInfoLevelUpgradeItem> row = Rows::Instance().GetNextObject();
    row->Init(*upgrade, controller, *hero);
    return row;
}

void HeroInfoUpgradeList::ReturnListItem(HeroInfoLevelUpgradeItem* row)
{
    Rows::Instance().ReturnObject(row);
}

void HeroInfoUpgradeList::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    width = toWidth;
    height = toHeight;
    scrollWindow->Layout(width, height - stripHeight, 1, rowGap);
    scrollWindow->SetEnabled(true);
    noUpgrades->SetPosition({std::floor((float(width) - emptyWidth) / 2), emptyY});
    upcoming->Layout();
    const float boxHeight = upcoming->CheckBox().Background().Height() * boxScale;
    const float middle = float(height) - float(stripHeight) / 2;
    upcoming->SetPosition({float(width) - 36, std::floor(middle - boxHeight / 2)});
    upcomingIcon->SetPosition({upcoming->X() - iconSize - 4, std::floor(middle - iconSize / 2)});
}

void HeroInfoUpgradeList::ToggleUpcoming()
{
    UserOptions::Instance().UpgradeListShowUpcoming = upcoming->Selected();
    if (hero)
        Init(hero->GetPurchasedUpgrades(controller->GameInstance()), *controller, *hero, ScrollTo::Same);
}

void HeroInfoUpgradeList::ShowUpcomingToolTip()
{
    toolTip.Clear();
    toolTip.BuildFromDescription(game::Text("show_upcoming_text"_sym, "Show Upcoming"));
    GameDialogs::Instance().InitShowColoredToolTip(toolTip, upcomingIcon->ScreenBounds(), ToolTipPosition::Above);
}

void HeroInfoUpgradeList::HideToolTip()
{
    GameDialogs::Instance().HideColoredToolTip(toolTip);
}

}
