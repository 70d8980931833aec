/*
 * Builds a summary from loot grouped by category, with one panel for each category that holds
 * anything, in the order of the enum. Init clears the old panels first, then takes panels from
 * categoryPanels again and makes new ones only when they run out, so a panel may serve another
 * category next time. The total height is worked out along the way and kept for FullHeight.
 * FlipCards and GetAllGamepadElements walk the kept panels and act on what Init put there.
 */
#include "game/dialogs/chests/chest_category_panels.h"

#include "game/dialogs/chests/all_chest_results_dialog.h"
#include "game/dialogs/chests/chest_card_stack.h"

namespace game
{

void ChestCategoryPanels::Init(OstvarsGameController* controller,
    const Dictionary<AllChestResultsCategory, StackedLoot>& loot, float width, float cardScale)
{
    Clear();
    constexpr float gap = 25;
    // Truncated to whole units, as is the width of the columns in rest below. If the scaled cell
    // is 100, XPadding 10 and width 850, there are 8 columns and rest is 850 - 10 - 800 = 40. Gold
    // with two rarities is then 200 wide and stands at x = 610.
    const float cell = std::trunc(cardScale * ChestCategoryPanel::CellWidth);
    // The rest beside the last column of a grid over the whole width.
    const float columns
        = std::floor((width - 2 * ChestCategoryPanel::XPadding) / (cardScale * ChestCategoryPanel::CellWidth));
    const float rest
        = width - ChestCategoryPanel::XPadding - std::trunc(columns * cardScale * ChestCategoryPanel::CellWidth);
    float y = 0, goldWidth = 0;
    std::size_t used = 0;
    height = 0;
    for (std::int32_t i = 0; i <= std::int32_t(AllChestResultsCategory::Misc); ++i) {
        const auto category = AllChestResultsCategory(i);
        const StackedLoot* const stacked = loot.Find(category);
        if (!stacked || stacked->LootAndCount.empty())
            continue;
        if (used == categoryPanels.size())
            categoryPanels.push_back(New<ChestCategoryPanel>(pool));
        ChestCategoryPanel& panel = *categoryPanels[used++];
        const bool isGold = category == AllChestResultsCategory::Gold;
        ChestCategoryPanel::Look look{.title = AllChestResultsDialog::TitleOf(category),
            .width = isGold ? cell * float(stacked->SeenRarities) : width,
            .isRightAligned = isGold,
            .scale = cardScale};
        // used already counts this panel, so 2 together with a goldWidth means that gold was the
        // first one shown and this one shares its y.
        const bool isBesideGold = used == 2 && goldWidth > 0;
        look.firstRowWidth = isBesideGold
            ? std::trunc(width - goldWidth - rest - ChestCategoryPanel::CardWidth - ChestCategoryPanel::InnerPadding)
            : look.width;
        panel.Init(controller, *stacked, look);
        addChild(&panel);
        panel.SetPosition({isGold ? width - look.width - rest : 0, y});
        // Gold doesn't move y on, so the lowest edge may be its own. The maximum covers that, and
        // it leaves out the gap after the last panel.
        height = std::max(height, y + panel.FullHeight());
        if (isGold)
            goldWidth = look.width;
        else
            y += panel.FullHeight() + gap;
    }
}

void ChestCategoryPanels::Clear()
{
    // Goes over all panels, also those that the next Init won't need: with less loot they would
    // otherwise stay on screen.
    for (const Ref<ChestCategoryPanel>& panel : categoryPanels) {
        panel->Clear();
        panel->RemoveFromParent();
    }
}

void ChestCategoryPanels::FlipCards()
{
    for (const Ref<ChestCategoryPanel>& panel : categoryPanels)
        panel->FlipCards();
}

engine::GamepadElements ChestCategoryPanels::GetAllGamepadElements() const
{
    engine::GamepadElements elements;
    for (const Ref<ChestCategoryPanel>& panel : categoryPanels)
        for (const Ref<ChestCardStack>& stack : panel->Stacks())
            elements.push_back(stack);
    return elements;
}

}
