#pragma once

#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/battle/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class ChestCardStack;

enum class AllChestResultsCategory { Gold, NewEquipment, NewFeats, Buffs, DuplicateEquipment, Misc };

struct StackedLoot {
    std::vector<std::pair<Ref<ChestLootDetails>, std::int32_t>> LootAndCount;
    std::int32_t SeenRarities = 0;
};

// One kind of loot in the summary of many chests: a title, and its stacks in a grid.
class ChestCategoryPanel : public engine::Drawable
{
public:
    using StackPool = engine::ObjectPool<ChestCardStack>;
    struct Look {
        std::string title;
        float width = 0;
        float firstRowWidth = 0; // less than the width where another panel stands beside it
        bool isRightAligned = false;
        float scale = 1; // of cells
    };
    static constexpr float XPadding = 20; // beside the grid
    static constexpr float CardWidth = 88, CardHeight = 128, InnerPadding = 8; // of a cell, unscaled
    static constexpr float CellWidth = CardWidth + 2 * InnerPadding;

    explicit ChestCategoryPanel(StackPool& pool);
    static StackedLoot CalculateAllCards(const ChestLootList& loot); // of one category, the best first

    void Init(OstvarsGameController*, const StackedLoot&, const Look&);
    void Clear(); // gives its stacks back
    void FlipCards();
    const std::vector<Ref<ChestCardStack>>& Stacks() const { return cardStacks; }
    float FullHeight() const { return height; }

private:
    StackPool& pool; // of the dialog
    Ref<engine::Drawable> title;
    std::vector<Ref<ChestCardStack>> cardStacks;
    float height = 0;
};

}
