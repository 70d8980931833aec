/*
 * Shows the user's guide quests in three tabs as a pooled, scrolling list, with a button to claim
 * the waiting rewards and a legend of quest marks. The constructor builds the parts, Layout sizes
 * them for the screen, and Refresh picks the quests for the selected tab and decides what is
 * visible. Choosing a tab runs Refresh and then goes back to the top of the list. Layout ends with
 * Refresh, because the list takes its cell size from itemSize, which Layout has just worked out.
 */
#include "game/dialogs/collections/guide_quest_page.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "engine/ui/widgets/tab_bar.h"
#include "game/defs/features/guide_quest_def.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/guide_quest_item.h"
#include "game/game_text.h"
#include "game/user/completion/guidequest/guide_quest_handler.h"

namespace game
{

namespace
{

// Sizes on a large screen. Small screens scale them down.
constexpr float side = 24, tabWidth = 160, tabHeight = 48, tabGap = 8, top = 72;
// Layout fits as many columns of at least this width as it can, then widens the items to fill the
// row. A lone column may be narrower.
constexpr float leastItemWidth = 560, itemHeight = 232, itemGap = 16;
constexpr Vector2 claimAllSize{180, 40};
constexpr float legendPadding = 8;
constexpr float pulseSeconds = 2;
constexpr std::int32_t frameRim = 7; // the chosen tab covers it

}

GuideQuestPage::GuideQuestPage(GuideQuestHandler& quests)
    : quests(quests),
      frame(engine::AddPanel(*this, "BGStandard")),
      tabs(New<engine::TabBar>()),
      claimGlow(New<engine::ButtonGlowEffect>()),
      list(New<engine::ConsoleScrollWindow<GuideQuestDef*, GuideQuestItem>>())
{
    IsGamepadTraversible = true;
    addChild(tabs);
    tabs->SelectedHeightDifference = frameRim;
    // Keeps a plain pointer to the tab's button, so that Layout can change its font later.
    const auto addTab = [&](Symbol key, const char* english) {
        tabButtons.push_back(&tabs->AddTab(game::Text(key, english), Bind<&GuideQuestPage::TabChosen>(this)));
        return tabButtons.back();
    };
    // The tabs are added in the order of the enum Tab, since Refresh and ShowRewards cast between
    // the tab's index and that enum. A new tab must go into both at the same place, and into the
    // tab count in Layout.
    addTab("collections_gq_incomplete"_sym, "To Do");
    claimTab = addTab("collections_gq_complete"_sym, "To Claim");
    addTab("collections_gq_claimed"_sym, "Claimed");
    claimGlow->Init(*claimTab);
    list->LendFromPool(Bind<&GuideQuestPage::FillItem>(this));
    addChild(list);
    emptyText = engine::AddLabel(*this, "", "Zhavarr24", {.color = CollectionColors::BoxItemHighlightBlue});
    claimAllButton = engine::AddButton(
        *this, "Button_SimpleGreen", game::Text("collections_gq_claim_all"_sym, "CLAIM ALL"), claimAllSize);
    claimAllButton->OnClick = Bind<&GuideQuestPage::ClaimAll>(this);
    AddLegend();
    if (!engine::IsConsole())
        return;
    claimAllButton->SetConsoleButton(engine::GamepadButton::X);
    for (const engine::GamepadButton trigger :
        {engine::GamepadButton::LeftTrigger, engine::GamepadButton::RightTrigger}) {
        tabPrompts.push_back(New<engine::ConsoleButton>());
        tabPrompts.back()->Init(engine::ConsoleButtonData(trigger));
        tabPrompts.back()->Layout();
        addChild(tabPrompts.back());
    }
}

// --- Quests

void GuideQuestPage::TabChosen()
{
    // The list needs the new tab's quests before it can scroll or select. With no quests there is
    // no first item, so the selection is left alone.
    Refresh();
    list->SetScrollPercent(0, true);
    if (const auto items = list->ScrollPane().Items(); !items.empty())
        list->SelectNode([first = items.front()->Data()](const GuideQuestDef* quest) { return quest == first; });
}

// Sorts a quest into one tab by two flags. Completed is tested first, so an unfinished quest is to
// do whatever Claimed says, and a completed but unclaimed one is to claim.
void GuideQuestPage::Refresh()
{
    const auto tab = Tab(tabs->SelectedTab());
    std::vector<GuideQuestDef*> shown;
    for (const auto& [id, quest] : quests.Quests())
        if (tab == (!quest.Completed ? Tab::ToDo : quest.Claimed ? Tab::Claimed : Tab::ToClaim))
            shown.push_back(quest.QuestDef);
    // Compares the pairs in descending order: the greater Gild comes first, and among equals the
    // greater set, so set 9 stands before set 5. The sort is stable, so quests of the same Gild
    // and set keep the handler's order.
    std::ranges::stable_sort(
        shown, std::greater(), [](const GuideQuestDef* quest) { return std::pair(quest->Gild, quest->QuestSetID); });
    list->SetItems(shown, std::int32_t(itemSize.x), std::int32_t(itemSize.y));

    list->SetVisible(!shown.empty()); // an empty one can't be selected
    emptyText->SetVisible(shown.empty());
    engine::ChangeText(*emptyText,
        tab == Tab::ToDo ? game::Text("collections_gq_incomplete_empty"_sym, "There are no quests left to complete!")
            : tab == Tab::ToClaim
            ? game::Text("collections_gq_complete_empty"_sym, "There are no quests available to claim!")
            : game::Text("collections_gq_claimed_empty"_sym, "No quests have been claimed yet!"));
    // Placed after the change of text, as its size depends on the words.
    engine::Arrangement(emptyText).PlaceInMiddleOf({frame->X(), frame->Y(), frame->Width(), frame->Height()});
    // This also switches the X button, which ButtonPressed ignores while the button is hidden.
    claimAllButton->SetVisible(tab == Tab::ToClaim && !shown.empty());
    legend->SetVisible(tab == Tab::ToDo);

    // Asks about the user's quests rather than the shown list, so the tab is marked whichever tab
    // is open.
    const bool waits = GuideQuestHandler::UserHasUnclaimedQuests();
    claimTab->SetBackgroundGraphic(waits ? "Collections_TabWaits" : "UI_Tab");
    claimTab->BottomBorderThickness = 0; // the graphic has set it
    claimTab->SetDimensions(0, 0); // places the text by it
    // There is no glow on the open tab, where the rewards are already in view. A running glow is
    // left alone, so that repeated refreshes don't start its pulse anew.
    if (!waits || tab == Tab::ToClaim)
        claimGlow->StopGlow();
    else if (!claimGlow->IsActive())
        claimGlow->StartGlow(pulseSeconds, 0, 1);
}

void GuideQuestPage::ShowRewards()
{
    tabs->SetSelectedTab(std::int32_t(Tab::ToClaim));
}

// The list calls this to fill an item for a quest. The list holds definitions, so the user's
// progress is looked up by ID; if none is found, the item is just laid out.
void GuideQuestPage::FillItem(GuideQuestItem& item, GuideQuestDef* const& quest)
{
    if (const UserGuideQuestData* const data = quests.Quests().Find(quest->ID))
        item.Init(*data);
    item.Layout(itemSize.x, itemSize.y);
}

void GuideQuestPage::ClaimAll()
{
    quests.Claim();
}

// Acts on the press alone. False leaves the button to the caller, as for X when there is nothing
// to claim.
bool GuideQuestPage::ButtonPressed(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    if (button == engine::GamepadButton::LeftTrigger)
        tabs->ShiftSelectedTab(-1);
    else if (button == engine::GamepadButton::RightTrigger)
        tabs->ShiftSelectedTab(1);
    else if (button == engine::GamepadButton::X && claimAllButton->Visible())
        ClaimAll();
    else
        return false;
    return true;
}

// --- The legend

void GuideQuestPage::AddLegend()
{
    legend = New<engine::Drawable>();
    addChild(legend);
    legendBox = engine::AddPanel(*legend, "ContainerBox1");
    const std::tuple<QuestRarity, Symbol, const char*, Symbol> entries[]{
        {QuestRarity::Gold, "collections_gq_legend_gold_title"_sym, "Guide Quest",
            "collections_gq_legend_gold_desc"_sym},
        {QuestRarity::Shiny, "collections_gq_legend_shiny_title"_sym, "Shiny Collection Quest",
            "collections_gq_legend_shiny_desc"_sym},
        {QuestRarity::Normal, "collections_gq_legend_normal_title"_sym, "Collection Quest",
            "collections_gq_legend_normal_desc"_sym}};
    for (const auto& [rarity, key, english, description] : entries) {
        const Ref<engine::Drawable> mark = engine::AddGraphic(*legend, "Collections_QuestMark");
        // The rarity's number is the frame of the graphic, so the order of QuestRarity must match
        // the frames.
        mark->SetFrame(std::int32_t(rarity));
        // Marks and texts share an index: PlaceLegend pairs them into rows by it.
        legendMarks.push_back(mark);
        legendTexts.push_back(engine::AddLabel(*legend, game::Text(key, english), "Verdana14"));
        legendTips.push_back(New<HoverTip>(*mark, ToolTipPosition::Left));
        legendTips.back()->HasArrow = true;
        legendTips.back()->SetText(game::Text(description));
    }
}

// Its lower right corner.
void GuideQuestPage::PlaceLegend(Vector2 corner)
{
    const float scale = DataSummaryUtils::ElementScale(1);
    std::vector<engine::Arrangement> rows;
    for (std::size_t i = 0; i < legendMarks.size(); ++i) {
        legendMarks[i]->SetScale(scale);
        DataSummaryUtils::ScaleFont(*legendTexts[i], "Verdana14");
        rows.push_back(engine::Row(8 * scale, {legendMarks[i], legendTexts[i]}));
    }
    const engine::Arrangement all
        = engine::Framed(legendBox, legendPadding * scale, engine::Column(0, std::move(rows)));
    // The size is known once marks and fonts are scaled. Subtracting it from the corner gives the
    // upper left, and the rows are then placed from the legend's own origin.
    legend->SetPosition(corner - all.Size());
    all.PlaceAt({});
    for (std::size_t i = 0; i < legendMarks.size(); ++i) { // the pointer passes through words
        const float end = legendTexts[i]->X() + legendTexts[i]->TextWidth() - legendMarks[i]->X();
        // The rect is in the mark's unscaled units, hence the division: at a scale of 0.5, a row
        // 100 long needs a rect 200 wide. It makes the mark's tip answer over the words too.
        legendMarks[i]->SetAdditionalMouseRect(Rect{0, 0, end / scale, legendMarks[i]->Height() / scale});
    }
}

// --- Layout

void GuideQuestPage::Layout(std::int32_t width, std::int32_t height)
{
    const float scale = DataSummaryUtils::ElementScale(1), margin = std::floor(side * scale);
    const Rect area{
        margin, std::floor(top * scale), float(width) - 2 * margin, float(height) - std::floor(top * scale) - margin};
    frame->SetPosition(area.Position());
    frame->SetWidth(area.width);
    frame->SetHeight(area.height);
    // Sets the same words again, to give them the scaled font.
    for (engine::DrawableButton* const tab : tabButtons)
        tab->SetButtonText(std::string(tab->GetText()->Text()), DataSummaryUtils::ScaledFont("Zhavarr16"));
    // The row is taller by the rim and so reaches into the frame. On a large screen it runs from
    // 24 to 79, while the frame starts at 72.
    tabs->Layout(
        std::floor(tabWidth * scale), std::int32_t(tabHeight * scale) + frameRim, std::int32_t(tabGap * scale));
    tabs->SetPosition({area.x + margin, area.y - std::floor(tabHeight * scale)});
    claimGlow->Resize();
    if (!tabPrompts.empty()) {
        const float tabsWidth = 3 * std::floor(tabWidth * scale) + 2 * std::floor(tabGap * scale);
        tabPrompts[0]->SetPosition({tabs->X() - tabPrompts[0]->Width(), tabs->Y()});
        tabPrompts[1]->SetPosition({tabs->X() + tabsWidth, tabs->Y()});
    }
    claimAllButton->SetDimensions(std::int32_t(claimAllSize.x * scale), std::int32_t(claimAllSize.y * scale));
    // The button and the legend share the space above the frame's right end. Refresh shows them on
    // different tabs, so they don't meet.
    claimAllButton->SetPosition({area.Right() - margin - std::floor(claimAllSize.x * scale), tabs->Y()});
    DataSummaryUtils::ScaleFont(*emptyText, "Zhavarr24");
    PlaceLegend({area.Right(), area.y - std::floor(4 * scale)});

    const float gap = std::floor(itemGap * scale), room = area.width - 2 * margin;
    // The extra gap makes up for the last column having none after it. On a large screen a room of
    // 1200 gives 1216 / 576, so 2 columns, each (1200 - 16) / 2 = 592 wide. Very narrow rooms
    // still get one column.
    const auto columns = std::max(std::int32_t((room + gap) / ((leastItemWidth + itemGap) * scale)), 1);
    itemSize = {std::floor((room - gap * float(columns - 1)) / float(columns)), std::floor(itemHeight * scale)};
    list->SetPosition({area.x + margin, area.y + margin});
    list->Layout(std::int32_t(room), std::int32_t(area.height - 2 * margin), columns, {gap, gap}, false);
    // Counted from the list's left edge, room + margin is the frame's right edge, so the bar
    // stands in the margin just inside the rim.
    list->SetScrollBarRect({.x = std::int32_t(room + margin) - frameRim - list->ScrollBarWidth()});
    Refresh();
}

}
