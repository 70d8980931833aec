/*
 * Turns the loot of one category into stacks and arranges them in a grid below a title.
 * CalculateAllCards is static and does the counting beforehand; Init takes its result, draws one
 * ChestCardStack from the shared pool for each entry and places it. FlipCards turns the stacks
 * that Init placed, and Clear hands them back to the pool, which Init also does before it fills
 * the panel anew.
 */
#include "game/dialogs/chests/chest_category_panel.h"

#include "engine/ui/kit.h"
#include "game/dialogs/chests/chest_card_stack.h"
#include "game/dialogs/chests/chest_loot_stacks.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

namespace
{

// A card for the gold of a whole stack.
Ref<ChestLootDetails> SumOfGold(const ChestLootList& loot, const ChestLootStacks& stacks, std::int32_t stack)
{
    // Made as a new object, so the amounts in the original loot stay as they are. StackOf runs
    // parallel to loot and names the stack of each entry.
    const auto sum = New<ChestLootDetails>();
    for (std::size_t i = 0; i < loot.size(); ++i)
        if (stacks.StackOf[i] == stack)
            sum->AddGoldAmount += loot[i]->AddGoldAmount;
    sum->SetDetails();
    // Copied after SetDetails, so the values of the representative are the ones that remain.
    sum->CardRarity = stacks.Representatives[std::size_t(stack)]->CardRarity;
    sum->CardShininess = stacks.Representatives[std::size_t(stack)]->CardShininess;
    return sum;
}

}

// Keeps a reference to the pool, which must therefore outlive the panel.
ChestCategoryPanel::ChestCategoryPanel(StackPool& pool)
    : pool(pool),
      title(engine::AddLabel(*this, "", "Zhavarr22", {.outlined = true}))
{
}

StackedLoot ChestCategoryPanel::CalculateAllCards(const ChestLootList& loot)
{
    const ChestLootStacks stacks(loot);
    StackedLoot result;
    for (std::size_t i = 0; i < stacks.Representatives.size(); ++i)
        result.LootAndCount.emplace_back(stacks.Representatives[i], stacks.Counts[i]);
    // Two entries of 100 and 250 in one stack become a card of 350 whose count is still 2. A
    // single entry needs no sum and keeps its own details.
    for (std::size_t i = 0; i < stacks.Representatives.size(); ++i)
        if (stacks.Counts[i] > 1 && stacks.Representatives[i]->AddGoldAmount > 0)
            result.LootAndCount[i].first = SumOfGold(loot, stacks, std::int32_t(i));
    Set<std::int32_t> rarities;
    for (const Ref<ChestLootDetails>& entry : loot)
        rarities.Add(std::int32_t(entry->CardRarity));
    // Counts different rarities, not cards: rarities 1, 1 and 3 give 2.
    result.SeenRarities = std::int32_t(rarities.Count());
    return result;
}

void ChestCategoryPanel::Init(OstvarsGameController* controller, const StackedLoot& loot, const Look& look)
{
    Clear();
    // At least 1, because the number of columns comes from dividing by it.
    const float cellWidth = std::max(std::floor(look.scale * CellWidth), 1.f);
    const float cellHeight = std::floor(look.scale * (CardHeight + 2 * InnerPadding));
    title->SetText(look.title, "Zhavarr22");
    title->SetX(look.isRightAligned ? look.width - title->TextWidth() : XPadding);

    const auto fits = [&](float room) { return std::max(std::int32_t(room / cellWidth), 0); };
    // At least one column, since the places below are divided by it. A width of 976 with cells of
    // 104 gives 936 / 104 = 9.
    const std::int32_t columns = std::max(fits(look.isRightAligned ? look.width : look.width - 2 * XPadding), 1);
    // A firstRowWidth left at its default of 0 counts as a short row with no room, so the grid
    // would start one row lower. For a plain grid it must equal the width.
    const bool hasShortRow = look.firstRowWidth < look.width;
    const std::int32_t inFirstRow = hasShortRow ? fits(look.firstRowWidth - 2 * XPadding) : 0;
    const float top = std::ceil(title->TextHeight()) + InnerPadding;
    height = top;
    std::int32_t place = 0;
    for (const auto& [entry, count] : loot.LootAndCount) {
        const Ref<ChestCardStack> stack = pool.GetNextObject();
        cardStacks.push_back(stack);
        stack->Init(controller, *entry, cellWidth, cellHeight, count);
        std::int32_t column = place, row = 0;
        if (!hasShortRow || place >= inFirstRow) {
            // Stacks beyond the short row are counted afresh from 0. With 3 in the first row and 9
            // columns, place 3 goes to column 0 of row 1, and place 12 to column 0 of row 2.
            const std::int32_t rest = place - inFirstRow;
            column = rest % columns;
            row = rest / columns + hasShortRow;
        }
        // A right-aligned panel fills from its right edge towards the left, so the first stack
        // stands outermost.
        const float x
            = look.isRightAligned ? look.width - cellWidth * float(column + 1) : cellWidth * float(column) + XPadding;
        stack->SetPosition({x, top + float(row) * (cellHeight + InnerPadding)});
        addChild(stack);
        // Rows do not go back up as place grows, so the last stack sets the height. With no loot
        // it remains the height of the title and its gap.
        height = stack->Y() + cellHeight;
        ++place;
    }
}

void ChestCategoryPanel::Clear()
{
    for (const Ref<ChestCardStack>& stack : std::exchange(cardStacks, {})) {
        // Cleared before it is returned, so the pool does not receive a stack that still has its
        // loot, its parent or a mouse listener.
        stack->Clear();
        pool.ReturnObject(stack);
    }
}

void ChestCategoryPanel::FlipCards()
{
    // They are started together; the wave from left to right comes from the delay that each stack
    // works out for itself.
    for (const Ref<ChestCardStack>& stack : cardStacks)
        stack->Flip();
}

}
