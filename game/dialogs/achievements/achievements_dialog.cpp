/*
 * Frames the achievements panel with tabs, two buttons that fold or unfold all categories, and a
 * line of totals below. Choosing a tab leads to ShowTab, which gives the panel the controller and
 * the filter; while the panel collects its contents, it reports the totals to Counted. Show
 * therefore stores the controller before it reselects the tab.
 */
#include "game/dialogs/achievements/achievements_dialog.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/tab_bar.h"
#include "game/dialogs/achievements/new_achievements_panel.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Vector2 size{920, 655};
constexpr Rect listArea{20, 74, 880, 530};
constexpr float tabHeight = 34, inset = 12;

}

AchievementsDialog::AchievementsDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("achievement_dialog_title"_sym, "Achievements"), size),
      tabs(New<engine::TabBar>()),
      achievements(New<NewAchievementsPanel>()),
      collapseAll(
          engine::AddButton(*this, "Button_SimpleBlue", game::Text("collapse_all"_sym, "Collapse All"), {110, 30})),
      expandAll(engine::AddButton(*this, "Button_SimpleBlue", game::Text("expand_all"_sym, "Expand All"), {110, 30})),
      completedText(engine::AddLabel(*this, "", "Verdana16")),
      bonusText(engine::AddLabel(*this, "", "Verdana16"))
{
    // The bar spans 43 to 77 and so overlaps the frame of the list, which starts at 74, by 3.
    tabs->SetPosition({listArea.x + 20, listArea.y - tabHeight + 3});
    addChild(tabs);
    // ShowTab casts the index of the tab to NewAchievementsPanel::Showing, so the tabs have to be
    // added in the order of that enumeration.
    AddTab("achievement_category_all"_sym, "All");
    AddTab("achievement_category_earned"_sym, "Earned");
    AddTab("achievement_category_in_progress"_sym, "In Progress");
    AddTab("events"_sym, "Events");
    tabs->Layout(112, std::int32_t(tabHeight), 8);

    engine::AddPanel(*this, "ContainerBox2", listArea);
    achievements->SetPosition(listArea.Position() + Vector2{inset, inset});
    achievements->Layout(std::int32_t(listArea.width - 2 * inset), std::int32_t(listArea.height - 2 * inset));
    // Set before the first Init, as the panel calls it without a check.
    achievements->OnCounted = Bind<&AchievementsDialog::Counted>(this);
    addChild(achievements);
    collapseAll->OnClick = Bind(this, [this] { achievements->SetCollapseAll(true); });
    expandAll->OnClick = Bind(this, [this] { achievements->SetCollapseAll(false); });
    const engine::Arrangement buttons = engine::Row(10, {collapseAll, expandAll});
    // Two buttons of 110 by 30 with 10 between them start at 900 - 230 - 50 = 620 and 74 - 30 - 5
    // = 39.
    buttons.PlaceAt({listArea.Right() - buttons.Size().x - 50, listArea.y - buttons.Size().y - 5});
}

void AchievementsDialog::AddTab(Symbol key, std::string_view english)
{
    tabs->AddTab(game::Text(key, english), Bind<&AchievementsDialog::ShowTab>(this));
}

void AchievementsDialog::Show(OstvarsGameController* of, Callback<void()> onClose)
{
    controller = of;
    OnHideFinish = std::move(onClose);
    tabs->ReselectTab();
    ShowDialog();
}

void AchievementsDialog::ShowTab()
{
    achievements->Init(controller, NewAchievementsPanel::Showing(tabs->SelectedTab()));
}

void AchievementsDialog::Counted(std::int32_t completed, double bonus)
{
    // The total leaves out hidden achievements that are still locked, so unlocking one raises both
    // numbers.
    engine::ChangeText(*completedText,
        base::Concat(game::Text("ACHIEVEMENTSDIALOG_COMPLETED_TEXT"_sym, "Completed"), " ", completed, "/",
            NewAchievementsPanel::TotalAchievements()));
    engine::ChangeText(*bonusText,
        game::Text("bonus_percent_increase_to_damage"_sym, "Bonus $amount% increase to all valdrun damage",
            {{"$amount", engine::Utils::FormatBigNumber(bonus)}}));
    // Placed again each time because the texts change their widths. The strip under the list is
    // 655 - 604 - 8 = 43 high.
    engine::Spread({completedText, bonusText})
        .PlaceIn({listArea.x, listArea.Bottom(), listArea.width, size.y - listArea.Bottom() - 8});
}

void AchievementsDialog::Update(float elapsed)
{
    FramedDialog::Update(elapsed);
    achievements->Update(elapsed);
}

AchievementsDialog& GameDialogs::ShowAchievementsDialog(OstvarsGameController* controller, Callback<void()> onClose)
{
    return OpenDialog<AchievementsDialog>(engine::UseLayer::Dialogs, controller, std::move(onClose));
}

}
